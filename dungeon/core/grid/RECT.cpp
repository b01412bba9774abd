#include "dungeon/core/grid/RECT.h"

namespace RogueLib {
namespace {

// Not std::clamp: scripts may set a minimum above the maximum.
int Limit(int value, int least, int most) {
  if (value < least) return least;
  return value > most ? most : value;
}

}  // namespace

void RECT::Enlarge(int columns, int rows) {
  x = Limit(x - columns, minX, maxX);
  y = Limit(y - rows, minY, maxY);
  dx = Limit(dx + columns, minX, maxX);
  dy = Limit(dy + rows, minY, maxY);
}

std::string RECT::ToString() const {
  return POINT(x, y).ToString() + "-" + POINT(dx, dy).ToString();
}

}  // namespace RogueLib
