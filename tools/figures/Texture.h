#pragma once

// Finished pictures on their way into a file, in a quarter of the memory that a Picture takes.

#include <array>
#include <string>
#include <vector>

#include "Picture.h"

namespace Figures {

class Texture {
 public:
  Texture(int width, int height, Pixel background);

  void Set(int x, int y, const Pixel& pixel);  // over the background
  // As a PNG with a palette of at most that many colours. Makes the folder. Throws on failure.
  void Save(const std::string& path, int colours) const;

 private:
  int width_, height_;
  Pixel background_;
  std::vector<std::array<unsigned char, 4>> bytes_;  // red, green, blue, opacity
};

}  // namespace Figures
