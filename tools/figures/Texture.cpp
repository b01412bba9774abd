/*
 * Turns pixels into bytes as they are set, then saves them as a PNG with a chosen palette. Set
 * lays each pixel over the background, and ToBytes undoes the multiplication by opacity, which
 * neither the palette library nor PNG expects. Save leaves the bytes as they are, so it can run
 * again with another number of colours.
 */
#include "Texture.h"

#include <filesystem>
#include <memory>
#include <stdexcept>

#include <libimagequant.h>
#include <png.h>

namespace Figures {

namespace {

std::array<unsigned char, 4> ToBytes(const Pixel& pixel) {
  const auto byte = [](float share) {
    return static_cast<unsigned char>(std::clamp(share, 0.f, 1.f) * 255 + 0.5f);
  };
  // A colour of 0.3 at opacity 0.5 is stored as 0.6, the byte 153; with no opacity it becomes
  // black instead of dividing by zero.
  const Vec colour = pixel.colour * (pixel.opacity > 0 ? 1 / pixel.opacity : 0);
  return {byte(colour.x), byte(colour.y), byte(colour.z), byte(pixel.opacity)};
}

}  // namespace

Texture::Texture(int width, int height, Pixel background)
    : width_(width),
      height_(height),
      background_(background),
      bytes_(static_cast<size_t>(width) * height, ToBytes(background)) {}

void Texture::Set(int x, int y, const Pixel& pixel) {
  // This starts from the background, not from what was set here before, so setting a place twice
  // keeps the second pixel alone.
  bytes_[static_cast<size_t>(y) * width_ + x] =
      ToBytes({pixel.colour + background_.colour * (1 - pixel.opacity),
               pixel.opacity + background_.opacity * (1 - pixel.opacity)});
}

void Texture::Save(const std::string& path, int colours) const {
  const std::unique_ptr<liq_attr, void (*)(liq_attr*)> options(liq_attr_create(), liq_attr_destroy);
  liq_set_max_colors(options.get(), colours);
  liq_set_speed(options.get(), 7);
  const std::unique_ptr<liq_image, void (*)(liq_image*)> image(
      liq_image_create_rgba(options.get(), bytes_.data(), width_, height_, 0), liq_image_destroy);
  liq_result* chosen = nullptr;
  if (!image || liq_image_quantize(image.get(), options.get(), &chosen) != LIQ_OK) {
    throw std::runtime_error(path + ": no palette could be chosen");
  }
  // Owned from here on, and released before the image and options it came from.
  const std::unique_ptr<liq_result, void (*)(liq_result*)> result(chosen, liq_result_destroy);
  liq_set_dithering_level(chosen, 0);
  std::vector<unsigned char> indices(bytes_.size());
  liq_write_remapped_image(chosen, image.get(), indices.data(), indices.size());
  const liq_palette& palette = *liq_get_palette(chosen);

  png_image png{};
  png.version = PNG_IMAGE_VERSION;
  png.width = width_, png.height = height_;
  png.format = PNG_FORMAT_RGBA_COLORMAP;
  png.colormap_entries = palette.count;
  std::filesystem::create_directories(std::filesystem::absolute(path).parent_path());
  // A row stride of 0 means that rows follow each other without gaps.
  if (!png_image_write_to_file(&png, path.c_str(), 0, indices.data(), 0, palette.entries)) {
    throw std::runtime_error(path + ": " + png.message);
  }
}

}  // namespace Figures
