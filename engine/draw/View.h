#pragma once

#include "engine/math/Vector.h"

namespace engine {

// How the world lies on the screen: from units with y upward to pixels from the upper left corner.
struct View {
  Vector2 columnX{1, 0}, columnY{0, -1}, origin;

  Vector2 ToPixel(Vector2 p) const { return columnX * p.x + columnY * p.y + origin; }
};

}  // namespace engine
