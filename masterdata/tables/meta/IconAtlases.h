#pragma once

#include <memory>
#include <string_view>

namespace engine {
class Atlas;
}

// Finds the small pictures of items, vorns and armaments. The screens' icon service puts itself
// here at program start; until then nothing has a picture.
class IconAtlases {
 public:
  virtual ~IconAtlases() = default;

  // The first loaded icon atlas that has a sprite of this name, or none.
  virtual engine::Atlas* Find(std::string_view /*spriteName*/) { return nullptr; }

  static std::unique_ptr<IconAtlases>& Service();  // never empty
};
