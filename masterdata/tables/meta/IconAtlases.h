#pragma once

#include <string_view>

#include "foundation/ports/Port.h"

namespace engine {
class Atlas;
}

// Finds the small pictures of items, vorns and armaments; implemented by the icon service.
class IconAtlases {
 public:
  virtual ~IconAtlases() = default;

  // The first loaded icon atlas that has a sprite of this name, or none.
  virtual engine::Atlas* Find(std::string_view /*spriteName*/) { return nullptr; }
};
