#include "engine/draw/Texture.h"

#include <algorithm>
#include <atomic>
#include <utility>

namespace engine {

namespace {

uint64_t NextId() {
  static std::atomic<uint64_t> last{0};  // downloads make textures on other threads
  return ++last;
}

}  // namespace

Texture::Texture(Image image)
    : id_(NextId()), changed_{0, 0, image.Width(), image.Height()}, image_(std::move(image)) {}

std::shared_ptr<Texture> Texture::FromFile(std::string_view pngOrJpeg) {
  return std::make_shared<Texture>(Image::Decode(pngOrJpeg));
}

const std::shared_ptr<Texture>& Texture::White() {
  static const auto white = std::make_shared<Texture>(Image(1, 1, {255, 255, 255, 255}));
  return white;
}

bool Texture::IsOpaque() const {
  if (std::exchange(examined_, version_) == version_) return isOpaque_;
  isOpaque_ = Width() > 0;
  for (int y = 0; isOpaque_ && y < Height(); ++y) {
    isOpaque_ = std::all_of(image_.Row(y), image_.Row(y) + Width(),
                            [](Colour32 pixel) { return pixel.a == 255; });
  }
  return isOpaque_;
}

void Texture::Replace(Image image) {
  image_ = std::move(image);
  changed_ = {0, 0, Width(), Height()};
  ++version_;
}

void Texture::Put(int x, int y, const Image& part) {
  image_.Put(x, y, part);
  ++version_;
  if (changed_.width == 0) {
    changed_ = {x, y, part.Width(), part.Height()};
    return;
  }
  const int right = std::max(changed_.x + changed_.width, x + part.Width());
  const int bottom = std::max(changed_.y + changed_.height, y + part.Height());
  changed_.x = std::min(changed_.x, x);
  changed_.y = std::min(changed_.y, y);
  changed_.width = right - changed_.x;
  changed_.height = bottom - changed_.y;
}

Texture::Part Texture::TakeChange() { return std::exchange(changed_, {}); }

}  // namespace engine
