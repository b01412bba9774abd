#pragma once

#include <string>

#include "dungeon/core/grid/POINT.h"

namespace RogueLib::MAP::Generator {

// A cell of the plane on which rooms are laid out, or a place of the coarse grid. Unlike a cell of
// the floor, it may well be negative.
struct CPOINT : POINT {
  using POINT::POINT;
  constexpr CPOINT(POINT cell) : POINT(cell) {}

  constexpr CPOINT& setPoint(int column, int row) { return *this = {column, row}; }
  constexpr CPOINT& moveDifference(int east, int south) { return setPoint(x + east, y + south); }
  constexpr CPOINT& moveHorizontal(int east) { return moveDifference(east, 0); }
  constexpr CPOINT& moveVertical(int south) { return moveDifference(0, south); }

  constexpr int GetHashCode() const { return x ^ y; }
  std::string ToString() const { return "x,y:" + std::to_string(x) + "," + std::to_string(y); }
};

}  // namespace RogueLib::MAP::Generator
