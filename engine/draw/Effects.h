#pragma once

#include "engine/draw/Image.h"

namespace engine {

// Changes to whole pictures, for the properties of materials. The shape, which is the alpha, stays
// except where it is said.
class Effects {
 public:
  static void Darken(Image& image);
  static void Paint(Image& image, Colour colour);  // one colour; its alpha thins the picture
  static void Invert(Image& image);
  static void AddNoise(Image& image);  // the same each time
  static void Pixelate(Image& image, int size);
  static void Outline(Image& image, Colour colour);  // around the shape, two pixels wide
};

}  // namespace engine
