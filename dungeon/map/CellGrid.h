#pragma once

#include <algorithm>
#include <vector>

#include "dungeon/core/grid/MapConst.h"
#include "dungeon/core/grid/POINT.h"

namespace RogueLib {

// One value for each cell of a floor. Any cell may be asked for: one off the grid reads as a new T,
// and what is written to it is lost.
template <class T>
class CellGrid {
 public:
  static constexpr int kWidth = MAP::CONST::MAX_WIDTH;
  static constexpr int kHeight = MAP::CONST::MAX_HEIGHT;

  T& operator[](const POINT& cell) { return (*this)(cell.x, cell.y); }
  const T& operator[](const POINT& cell) const { return (*this)(cell.x, cell.y); }

  T& operator()(int x, int y) {
    if (Contains(x, y)) [[likely]] {
      return cells_[y * kWidth + x];
    }
    return spare_ = T{};
  }
  const T& operator()(int x, int y) const {
    static const T nothing{};
    return Contains(x, y) ? cells_[y * kWidth + x] : nothing;
  }

  void Fill(const T& value) { std::fill(begin(), end(), value); }

  // Row by row, from the north.
  auto begin() { return cells_.begin(); }
  auto end() { return cells_.end(); }
  auto begin() const { return cells_.begin(); }
  auto end() const { return cells_.end(); }

 private:
  static constexpr bool Contains(int x, int y) {
    return static_cast<unsigned>(x) < kWidth && static_cast<unsigned>(y) < kHeight;
  }

  std::vector<T> cells_ = std::vector<T>(size_t{kWidth} * kHeight);
  T spare_{};
};

// Calls `visit(cell)` for a rectangle, both corners included, row by row from the north.
template <class Visit>
void ForEachCell(const POINT& northWest, const POINT& southEast, Visit visit) {
  for (int y = northWest.y; y <= southEast.y; ++y) {
    for (int x = northWest.x; x <= southEast.x; ++x) visit(POINT(x, y));
  }
}

template <class Visit>
void ForEachPlayableCell(Visit visit) {
  ForEachCell({MAP::CONST::FLOOR_LEFT, MAP::CONST::FLOOR_TOP},
              {MAP::CONST::FLOOR_RIGHT, MAP::CONST::FLOOR_BOTTOM}, visit);
}

}  // namespace RogueLib
