#include "dungeon/core/grid/POINT.h"

#include <algorithm>
#include <cmath>

#include "dungeon/core/grid/DirectionHelper.h"

namespace RogueLib {

constinit const std::array<std::array<DIRECTION, 3>, 3> POINT::pos2dir = {{
    {{DIRECTION::NORTHWEST, DIRECTION::NORTH, DIRECTION::NORTHEAST}},
    {{DIRECTION::WEST, DIRECTION::NONE, DIRECTION::EAST}},
    {{DIRECTION::SOUTHWEST, DIRECTION::SOUTH, DIRECTION::SOUTHEAST}},
}};

void POINT::AddDirectionVec8(int index) { *this = *this + DirectionHelper::vec8[index]; }

DIRECTION POINT::ToDir() const {
  if (x < -1 || x > 1 || y < -1 || y > 1) return DIRECTION::NONE;
  return pos2dir[y + 1][x + 1];
}

float POINT::Length() const {
  return static_cast<float>(std::sqrt(static_cast<double>(x * x + y * y)));
}

std::string POINT::ToString() const {
  return "(" + std::to_string(x) + ", " + std::to_string(y) + ")";
}

POINT operator+(const POINT& a, DIRECTION direction) {
  return a + DirectionHelper::vec8[DirectionHelper::ConvDirectionToIndex(direction)];
}

void POINTHelper::CalcLeftTopRightBottom(const POINT& target, int range, POINT& leftTop,
                                         POINT& rightBottom) {
  leftTop = {std::max(target.x - range, 2), std::max(target.y - range, 4)};
  rightBottom = {std::min(target.x + range, 38), std::min(target.y + range, 62)};
}

}  // namespace RogueLib
