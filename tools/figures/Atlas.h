#pragma once

// Named pictures that go onto one texture, with the list by which the game finds them.

#include <string>
#include <vector>

#include "Texture.h"

namespace Figures {

struct Atlas {
  struct Sprite {
    std::vector<std::string> names;
    Picture picture;
  };
  struct Place {
    int x, y;
  };

  // Lays the sprites out in rows of at most that width, in their order.
  Texture Packed(int widest, std::vector<Place>& places, Pixel background = {}) const;
  std::string List(const std::vector<Place>& places, bool withTexture = true) const;
  // Writes PATH.layout and the texture beside it, and returns both paths.
  std::vector<std::string> Save() const;

  std::string path;  // without an ending: "bundles/PlayerAtlas/PlayerAtlas"
  std::vector<Sprite> sprites;
  int colours = 256;
};

void SaveText(const std::string& path, const std::string& text);

}  // namespace Figures
