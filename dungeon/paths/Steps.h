#pragma once

#include <array>

#include "dungeon/core/grid/POINT.h"

namespace RogueLib {

struct Step {
  DIRECTION direction;
  POINT offset;

  constexpr bool IsCross() const { return offset.x == 0 || offset.y == 0; }
  constexpr bool IsIn(uint8_t directions) const { return (directions & ToBit(direction)) != 0; }
};

// The eight steps in the order of DirectionHelper's tables, where the compiler can see them.
inline constexpr std::array<Step, 8> kSteps = {{
    {DIRECTION::WEST, {-1, 0}},
    {DIRECTION::EAST, {1, 0}},
    {DIRECTION::NORTH, {0, -1}},
    {DIRECTION::SOUTH, {0, 1}},
    {DIRECTION::NORTHWEST, {-1, -1}},
    {DIRECTION::NORTHEAST, {1, -1}},
    {DIRECTION::SOUTHWEST, {-1, 1}},
    {DIRECTION::SOUTHEAST, {1, 1}},
}};

}  // namespace RogueLib
