#pragma once

#include <vector>

#include "engine/draw/DrawList.h"

namespace engine {

// Textures repeat outside 0 to 1, but graphics libraries draw only what lies inside.
class Tiles {
 public:
  // More than the rounding of an edge accounts for.
  static bool Repeats(const Vertex* quad);
  // Adds the pieces of a quad that show the texture once each.
  static void Cut(const Vertex* quad, std::vector<Vertex>& pieces);
};

}  // namespace engine
