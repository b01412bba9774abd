#pragma once

#include <array>
#include <cstdlib>

#include "dungeon/generation/layout/Side.h"

namespace RogueLib::MAP::Generator {

// The place of one room on the coarse grid, and by side the rooms to which it is linked.
struct CCONNECTION {
  static constexpr int kNoLink = -1;
  static constexpr CPOINT kGridReach{1, 2};  // from the first room, which lies on (0, 0)
  using Links = std::array<int, 4>;

  CPOINT position;
  Links direction = {kNoLink, kNoLink, kNoLink, kNoLink};  // a straight hallway is possible
  Links exdirection = direction;                           // one around a corner is
  Links hallwayDirection = direction;                      // there is one, or must be

  static bool IsOnGrid(CPOINT place) {
    return std::abs(place.x) <= kGridReach.x && std::abs(place.y) <= kGridReach.y;
  }

  bool isAnyDirection(Side side) const {
    return direction[side] != kNoLink || exdirection[side] != kNoLink;
  }
};

}  // namespace RogueLib::MAP::Generator
