#pragma once

// The size of what is drawn on, in pixels. The window, or whoever draws without one, sets it;
// everybody may watch it every frame.

namespace engine {

class Screen {
 public:
  static int Width() { return width_; }
  static int Height() { return height_; }
  static void SetSize(int width, int height) {
    width_ = width > 0 ? width : 1;
    height_ = height > 0 ? height : 1;
  }

 private:
  static inline int width_ = 640;
  static inline int height_ = 1136;
};

}  // namespace engine
