#pragma once

// The cells of a floor: x 0 to 41 from west to east, y 0 to 67 from north to south. A point is a
// plain value; whoever shares one cell (a character's position) hands out a reference to it.

#include <array>
#include <string>

#include "masterdata/tables/dungeon/DIRECTION.h"

namespace RogueLib {

struct POINT {
  int x = 0;
  int y = 0;

  static const std::array<std::array<DIRECTION, 3>, 3> pos2dir;  // [y + 1][x + 1] of a step

  constexpr POINT() = default;
  constexpr POINT(int column, int row) : x(column), y(row) {}

  void Set(const POINT& other) { *this = other; }
  void Set(int column, int row) { *this = {column, row}; }
  void Clear() { *this = {}; }

  // Searches answer (0, 0) for "no cell", and no playable cell has a coordinate 0: one is enough.
  constexpr bool IsZero() const { return x == 0 || y == 0; }
  constexpr bool Equals(int column, int row) const { return x == column && y == row; }
  constexpr bool Equals(const POINT& other) const { return Equals(other.x, other.y); }

  constexpr bool InMapArray() const { return x >= 0 && x <= 41 && y >= 0 && y <= 67; }
  constexpr bool InMapPoint() const { return x >= 2 && x <= 38 && y >= 4 && y <= 62; }

  void AddDirectionVec8(int index);  // a row of DirectionHelper::vec8, 0 to 7; or it throws
  DIRECTION ToDir() const;           // NONE unless this is a single step
  float Length() const;
  POINT Clone() const { return *this; }
  std::string ToString() const;

  friend constexpr bool operator==(const POINT& a, const POINT& b) { return a.Equals(b); }
  friend constexpr POINT operator+(const POINT& a, const POINT& b) {
    return {a.x + b.x, a.y + b.y};
  }
  friend constexpr POINT operator-(const POINT& a, const POINT& b) {
    return {a.x - b.x, a.y - b.y};
  }
  // NONE steps to the west.
  friend POINT operator+(const POINT& a, DIRECTION direction);

  static void Register();
};

// Cells that carry a value. Comparing them looks at the cell alone; setting one from another of its
// kind takes the value along.

struct POINTINT : POINT {
  int Value = 0;

  constexpr POINTINT() = default;
  constexpr POINTINT(int column, int row, int value) : POINT(column, row), Value(value) {}
  using POINT::Set;
  void Set(const POINTINT& other) { *this = other; }
  constexpr POINT Point() const { return *this; }
  void SetPoint(const POINT& cell) { POINT::operator=(cell); }
};

struct POINTSTRING : POINT {
  std::string Value;

  POINTSTRING() = default;
  POINTSTRING(int column, int row, std::string value)
      : POINT(column, row), Value(std::move(value)) {}
  using POINT::Set;
  void Set(const POINTSTRING& other) { *this = other; }
  POINT Point() const { return *this; }
  void SetPoint(const POINT& cell) { POINT::operator=(cell); }
};

struct POINTDIRECTION : POINT {
  DIRECTION Direction = DIRECTION::NONE;

  constexpr POINTDIRECTION() = default;
  constexpr POINTDIRECTION(int column, int row, DIRECTION direction)
      : POINT(column, row), Direction(direction) {}
  using POINT::Set;
  void Set(const POINTDIRECTION& other) { *this = other; }
  constexpr POINT Point() const { return *this; }
  void SetPoint(const POINT& cell) { POINT::operator=(cell); }
};

// A straight path, from its first cell to its last.
struct POINT2 {
  POINT From;
  POINT To;
};

class POINTHelper {
 public:
  static constexpr bool InMapArray(int x, int y) { return POINT(x, y).InMapArray(); }
  static constexpr bool InMapPoint(int x, int y) { return POINT(x, y).InMapPoint(); }
  static constexpr POINT CreatePoint(int x, int y) { return {x, y}; }

  // The square of `range` cells around the target, cut at the edges of the playable area.
  static void CalcLeftTopRightBottom(const POINT& target, int range, POINT& leftTop,
                                     POINT& rightBottom);
};

}  // namespace RogueLib
