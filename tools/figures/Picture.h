#pragma once

// Pixels, from the upper left corner, whose colours are multiplied by their opacity.

#include <vector>

#include "Geometry.h"

namespace Figures {

struct Pixel {
  Vec colour;
  float opacity = 0;
};

class Picture {
 public:
  Picture() = default;
  Picture(int width, int height, Pixel fill = {})
      : width(width), height(height), pixels_(static_cast<size_t>(width) * height, fill) {}

  Pixel& At(int x, int y) { return pixels_[static_cast<size_t>(y) * width + x]; }
  const Pixel& At(int x, int y) const { return pixels_[static_cast<size_t>(y) * width + x]; }

  // Lays another picture over this one; what does not fit is left out.
  void Draw(const Picture& other, int left, int top);
  Picture Centred(int newWidth, int newHeight) const;
  Picture Shrunk(int factor) const;
  Box Covered() const;  // the outer edges of all pixels that show

  int width = 0, height = 0;

 private:
  std::vector<Pixel> pixels_;
};

}  // namespace Figures
