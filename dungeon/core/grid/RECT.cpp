/*
 * Grows a rectangle by moving its corners apart, within limits that each rectangle carries itself
 * and scripts may change.
 */
#include "dungeon/core/grid/RECT.h"

#include "engine/object/Registry.h"

namespace RogueLib {
namespace {

// Not std::clamp: scripts may set a minimum above the maximum.
int Limit(int value, int least, int most) {
  // The minimum is tested first and wins when the limits are crossed: 5 between 10 and 3 gives 10.
  if (value < least) return least;
  return value > most ? most : value;
}

}  // namespace

// Columns 5 to 8 enlarged by 6 become 1 to 14 under the default limits. Negative amounts shrink,
// and nothing stops the corners from passing each other. Even an amount of 0 pulls a corner at
// column 38 back to 37.
void RECT::Enlarge(int columns, int rows) {
  x = Limit(x - columns, minX, maxX);
  y = Limit(y - rows, minY, maxY);
  dx = Limit(dx + columns, minX, maxX);
  dy = Limit(dy + rows, minY, maxY);
}

std::string RECT::ToString() const {
  return POINT(x, y).ToString() + "-" + POINT(dx, dy).ToString();
}

void RECT::Register() {
  engine::Registry::Class<RECT>("RogueLib.RECT")
      .ForScripts()
      .Constructor<>()
      .Constructor<int, int, int, int>()
      .Constructor<const POINT&>()
      .Fields<&RECT::x, &RECT::y, &RECT::dx, &RECT::dy, &RECT::minX, &RECT::minY, &RECT::maxX,
              &RECT::maxY>()
      .Operations<&RECT::Enlarge>()
      .Operation<engine::Taking<const POINT&>(&RECT::InRect)>("InRect")
      .Operation<engine::Taking<int, int>(&RECT::InRect)>("InRect")
      .Operation<engine::Taking<const RECT&>(&RECT::InRect)>("InRect")
      .Operation<engine::Taking<int, int, int, int>(&RECT::InRect)>("InRect")
      .Operation<engine::Taking<const POINT&, const POINT&>(&RECT::InRect)>("InRect")
      .Operations<&RECT::ToString>();
}

}  // namespace RogueLib
