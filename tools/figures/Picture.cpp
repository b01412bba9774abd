/*
 * Lays, centres and shrinks pictures by plain sums, which works because colours are already
 * multiplied by opacity. Centred goes through Draw, whose clipping crops around the same middle
 * when the new size is the smaller.
 */
#include "Picture.h"

namespace Figures {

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
  // With a factor of 3 each source pixel adds a ninth of itself; rows and columns beyond the last
  // whole block are dropped.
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
      // Pixel (3, 5) fills the square from there to (4, 6).
      box.Add({x + 0.f, y + 0.f, 0});
      box.Add({x + 1.f, y + 1.f, 0});
    }
  }
  return box;
}

}  // namespace Figures
