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

// A smoothed edge is mixed with the clear pixels beside it. Files have these black, and the edge
// would show a dark seam; so they take the colour of a neighbour that can be seen.
void ColourClearEdges(Image& image) {
  const int right = image.Width() - 1, bottom = image.Height() - 1;
  for (int y = 0; y <= bottom; ++y) {
    Colour32* row = image.Row(y);
    const Colour32* above = image.Row(std::max(y - 1, 0));
    const Colour32* below = image.Row(std::min(y + 1, bottom));
    const auto isSeen = [&](int x) { return (row[x].a | above[x].a | below[x].a) != 0; };
    for (int x = 0; x <= right; ++x) {
      const int before = std::max(x - 1, 0), after = std::min(x + 1, right);
      // Most clear pixels have only their like around them.
      if (row[x].a != 0 || !(isSeen(before) || isSeen(x) || isSeen(after))) continue;
      for (const Colour32& near : {row[before], row[after], above[x], below[x], above[before],
                                   above[after], below[before], below[after]}) {
        if (near.a == 0) continue;
        row[x] = {near.r, near.g, near.b, 0};
        break;
      }
    }
  }
}

}  // namespace

Texture::Texture(Image image)
    : id_(NextId()), changed_{0, 0, image.Width(), image.Height()}, image_(std::move(image)) {}

std::shared_ptr<Texture> Texture::FromFile(std::string_view pngOrJpeg) {
  Image image = Image::Decode(pngOrJpeg);
  ColourClearEdges(image);
  return std::make_shared<Texture>(std::move(image));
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
