/*
 * Does the cell arithmetic that needs the direction tables, and registers the cell types for
 * scripts. Steps convert both ways: adding a direction looks up its offset in
 * DirectionHelper::vec8, and ToDir leads an offset back through pos2dir. The two must agree, or a
 * step would not come back as the direction it was made from.
 */
#include "dungeon/core/grid/POINT.h"

#include <algorithm>
#include <cmath>

#include "dungeon/core/grid/DirectionHelper.h"
#include "engine/object/Registry.h"

namespace RogueLib {

// Constant initialisation lets other static objects read this table whatever the order in which
// they are set up. The step (1, -1) reads row 0, column 2: NORTHEAST.
constinit const std::array<std::array<DIRECTION, 3>, 3> POINT::pos2dir = {{
    {{DIRECTION::NORTHWEST, DIRECTION::NORTH, DIRECTION::NORTHEAST}},
    {{DIRECTION::WEST, DIRECTION::NONE, DIRECTION::EAST}},
    {{DIRECTION::SOUTHWEST, DIRECTION::SOUTH, DIRECTION::SOUTHEAST}},
}};

void POINT::AddDirectionVec8(int index) {
  // The array does not check its index, so this must come first; it throws before the cell has
  // changed. std::ssize keeps the comparison signed.
  if (index < 0 || index >= std::ssize(DirectionHelper::vec8))
    throw engine::Error("No such direction");
  *this = *this + DirectionHelper::vec8[index];
}

DIRECTION POINT::ToDir() const {
  // Keeps both indices within 0 to 2. A longer way such as (2, 0) gives NONE here, while (0, 0)
  // gets it from the middle of the table.
  if (x < -1 || x > 1 || y < -1 || y > 1) return DIRECTION::NONE;
  return pos2dir[y + 1][x + 1];
}

float POINT::Length() const {
  // Widened before multiplying, since the square of 46341 no longer fits an int.
  return static_cast<float>(std::sqrt(static_cast<double>(x) * x + static_cast<double>(y) * y));
}

std::string POINT::ToString() const {
  return "(" + std::to_string(x) + ", " + std::to_string(y) + ")";
}

POINT operator+(const POINT& a, DIRECTION direction) {
  // A set of several directions also falls on row 0, so (5, 5) becomes (4, 5). Test for a single
  // direction before adding.
  return a + DirectionHelper::vec8[DirectionHelper::ConvDirectionToIndex(direction)];
}

void POINTHelper::CalcLeftTopRightBottom(const POINT& target, int range, POINT& leftTop,
                                         POINT& rightBottom) {
  // For (3, 5) and range 4 the corners are (2, 4) and (7, 9). The target must not be passed as
  // leftTop as well, because it is read again after this write.
  leftTop = {std::max(target.x - range, 2), std::max(target.y - range, 4)};
  rightBottom = {std::min(target.x + range, 38), std::min(target.y + range, 62)};
}

namespace {

POINT Sum(const POINT& a, const POINT& b) { return a + b; }
POINT Neighbour(const POINT& a, DIRECTION direction) { return a + direction; }
POINT Difference(const POINT& a, const POINT& b) { return a - b; }
bool AreEqual(const POINT& a, const POINT& b) { return a == b; }

// Takes the value's type from the member, so one template serves numbers and strings. Of the three
// forms of Set, the two inherited from POINT move the cell and leave Value alone.
template <class Cell>
void RegisterCarrier(const char* name) {
  using Carried = decltype(Cell::Value);
  engine::Registry::Class<Cell, POINT>(name)
      .ForScripts()
      .template Constructor<>()
      .template Constructor<int, int, Carried>()
      .template Constructor<const Cell&>()
      .template Fields<&Cell::Value>()
      .template Property<&Cell::Point, &Cell::SetPoint>("Point")
      .template Operation<engine::Taking<const Cell&>(&Cell::Set)>("Set")
      .template Operation<engine::Taking<const POINT&>(&POINT::Set)>("Set")
      .template Operation<engine::Taking<int, int>(&POINT::Set)>("Set");
}

}  // namespace

void POINT::Register() {
  engine::Registry::Class<POINT>("RogueLib.POINT")
      .ForScripts()
      .Constructor<>()
      .Constructor<int, int>()
      .Constructor<const POINT&>()
      .Fields<&POINT::pos2dir, &POINT::x, &POINT::y>()
      .Property<&POINT::IsZero>("IsZero")
      .Operation<engine::Taking<const POINT&>(&POINT::Set)>("Set")
      .Operation<engine::Taking<int, int>(&POINT::Set)>("Set")
      .Operation<engine::Taking<const POINT&>(&POINT::Equals)>("Equals")
      .Operation<engine::Taking<int, int>(&POINT::Equals)>("Equals")
      .Operations<&POINT::Clear, &POINT::InMapArray, &POINT::InMapPoint, &POINT::AddDirectionVec8,
                  &POINT::ToDir, &POINT::Length, &POINT::Clone, &POINT::ToString>()
      .Operation<&Sum>("__add")
      .Operation<&Neighbour>("__add")
      .Operation<&Difference>("__sub")
      .Operation<&AreEqual>("__eq");
  RegisterCarrier<POINTINT>("RogueLib.POINTINT");
  RegisterCarrier<POINTSTRING>("RogueLib.POINTSTRING");
  engine::Registry::Class<POINTHelper>("RogueLib.POINTHelper")
      .ForScripts()
      .Operations<&POINTHelper::InMapArray, &POINTHelper::InMapPoint, &POINTHelper::CreatePoint,
                  &POINTHelper::CalcLeftTopRightBottom>();
}

}  // namespace RogueLib
