#pragma once

// A picture in memory: rows from top to bottom, four bytes a pixel, colour not multiplied by alpha.

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Vector.h"

namespace engine {

struct Colour32 {
  uint8_t r = 255, g = 255, b = 255, a = 255;

  friend constexpr bool operator==(Colour32, Colour32) = default;
};

// Values outside 0 to 1 are cut; the nearest step is taken.
Colour32 ToColour32(Colour colour);

class Image {
 public:
  Image() = default;
  Image(int width, int height, Colour32 fill = {0, 0, 0, 0});

  // Reads a PNG or JPEG file. Throws Error when it is neither, broken, or larger than its bytes can
  // account for.
  static Image Decode(std::string_view file);
  std::string EncodePng() const;

  int Width() const { return width_; }
  int Height() const { return height_; }
  Colour32* Row(int y) { return pixels_.data() + static_cast<size_t>(y) * width_; }
  const Colour32* Row(int y) const { return pixels_.data() + static_cast<size_t>(y) * width_; }
  Colour32& At(int x, int y) { return Row(y)[x]; }
  Colour32 At(int x, int y) const { return Row(y)[x]; }

  // Copies `part` to (x, y), where it must fit.
  void Put(int x, int y, const Image& part);

 private:
  int width_ = 0;
  int height_ = 0;
  std::vector<Colour32> pixels_;
};

}  // namespace engine
