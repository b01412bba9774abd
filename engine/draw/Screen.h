#pragma once

// The size of what is drawn on, in pixels. The window, or whoever draws without one, sets it;
// everybody may watch it every frame.

#include <algorithm>

namespace engine {

class Screen {
 public:
  static int Width() { return width_; }
  static int Height() { return height_; }
  static void SetSize(int width, int height) {
    width_ = width > 0 ? width : 1;
    height_ = height > 0 ? height : 1;
  }

  // In a window the screen keeps its shape, that of a phone. It is as large as fits and stands in
  // the middle: nothing is drawn or touched beside it.
  static void FitInto(int width, int height) {
    const float scale =
        std::min(static_cast<float>(width) / 640, static_cast<float>(height) / 1136);
    SetSize(static_cast<int>(scale * 640 + 0.5f), static_cast<int>(scale * 1136 + 0.5f));
  }

 private:
  static inline int width_ = 640;
  static inline int height_ = 1136;
};

}  // namespace engine
