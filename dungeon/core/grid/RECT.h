#pragma once

#include <string>

#include "dungeon/core/grid/POINT.h"

namespace RogueLib {

// A rectangle of cells. (dx, dy) is its south-east corner, not its size; both corners belong to it.
struct RECT {
  int x = 0;
  int y = 0;
  int dx = 0;
  int dy = 0;

  // Where Enlarge stops. Narrower than the playable area.
  int minX = 1;
  int minY = 1;
  int maxX = 37;
  int maxY = 59;

  constexpr RECT() = default;
  constexpr RECT(int west, int north, int east, int south)
      : x(west), y(north), dx(east), dy(south) {}
  explicit constexpr RECT(const POINT& cell) : RECT(cell.x, cell.y, cell.x, cell.y) {}

  void Enlarge(int columns, int rows);

  constexpr bool InRect(int column, int row) const { return InRect(column, row, column, row); }
  constexpr bool InRect(const POINT& cell) const { return InRect(cell.x, cell.y); }

  // Whether the two rectangles overlap.
  constexpr bool InRect(int west, int north, int east, int south) const {
    return east >= x && dx >= west && south >= y && dy >= north;
  }
  constexpr bool InRect(const RECT& other) const {
    return InRect(other.x, other.y, other.dx, other.dy);
  }
  constexpr bool InRect(const POINT& northWest, const POINT& southEast) const {
    return InRect(northWest.x, northWest.y, southEast.x, southEast.y);
  }

  std::string ToString() const;

  static void Register();
};

}  // namespace RogueLib
