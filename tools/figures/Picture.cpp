#include "Picture.h"

#include <filesystem>
#include <memory>
#include <stdexcept>

#include <libimagequant.h>
#include <png.h>

namespace Figures {

namespace {

liq_color ToBytes(const Pixel& pixel) {
  const auto byte = [](float share) {
    return static_cast<unsigned char>(std::clamp(share, 0.f, 1.f) * 255 + 0.5f);
  };
  const Vec colour = pixel.colour * (pixel.opacity > 0 ? 1 / pixel.opacity : 0);
  return {byte(colour.x), byte(colour.y), byte(colour.z), byte(pixel.opacity)};
}

}  // namespace

void Picture::Draw(const Picture& other, int left, int top) {
  for (int y = std::max(0, -top); y < std::min(other.height, height - top); ++y) {
    for (int x = std::max(0, -left); x < std::min(other.width, width - left); ++x) {
      const Pixel& over = other.At(x, y);
      Pixel& under = At(left + x, top + y);
      under = {over.colour + under.colour * (1 - over.opacity),
               over.opacity + under.opacity * (1 - over.opacity)};
    }
  }
}

Picture Picture::Centred(int newWidth, int newHeight) const {
  Picture result(newWidth, newHeight);
  result.Draw(*this, (newWidth - width) / 2, (newHeight - height) / 2);
  return result;
}

Picture Picture::Shrunk(int factor) const {
  Picture small(width / factor, height / factor);
  const float share = 1.f / (factor * factor);
  for (int y = 0; y < small.height * factor; ++y) {
    for (int x = 0; x < small.width * factor; ++x) {
      Pixel& sum = small.At(x / factor, y / factor);
      sum = {sum.colour + At(x, y).colour * share, sum.opacity + At(x, y).opacity * share};
    }
  }
  return small;
}

Box Picture::Covered() const {
  Box box;
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      if (At(x, y).opacity <= 0) continue;
      box.Add({x + 0.f, y + 0.f, 0});
      box.Add({x + 1.f, y + 1.f, 0});
    }
  }
  return box;
}

void Picture::Save(const std::string& path, int colours) const {
  std::vector<liq_color> bytes(pixels_.size());
  std::ranges::transform(pixels_, bytes.begin(), ToBytes);

  const std::unique_ptr<liq_attr, void (*)(liq_attr*)> options(liq_attr_create(), liq_attr_destroy);
  liq_set_max_colors(options.get(), colours);
  liq_set_speed(options.get(), 7);
  const std::unique_ptr<liq_image, void (*)(liq_image*)> image(
      liq_image_create_rgba(options.get(), bytes.data(), width, height, 0), liq_image_destroy);
  liq_result* chosen = nullptr;
  if (!image || liq_image_quantize(image.get(), options.get(), &chosen) != LIQ_OK) {
    throw std::runtime_error(path + ": no palette could be chosen");
  }
  const std::unique_ptr<liq_result, void (*)(liq_result*)> result(chosen, liq_result_destroy);
  liq_set_dithering_level(chosen, 0);
  std::vector<unsigned char> indices(bytes.size());
  liq_write_remapped_image(chosen, image.get(), indices.data(), indices.size());
  const liq_palette& palette = *liq_get_palette(chosen);

  png_image png{};
  png.version = PNG_IMAGE_VERSION;
  png.width = width, png.height = height;
  png.format = PNG_FORMAT_RGBA_COLORMAP;
  png.colormap_entries = palette.count;
  std::filesystem::create_directories(std::filesystem::absolute(path).parent_path());
  if (!png_image_write_to_file(&png, path.c_str(), 0, indices.data(), 0, palette.entries)) {
    throw std::runtime_error(path + ": " + png.message);
  }
}

}  // namespace Figures
