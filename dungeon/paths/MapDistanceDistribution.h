#pragma once

#include <vector>

#include "dungeon/map/CellGrid.h"

namespace RogueLib {

// Steps from an origin to the cells of the current floor: the origin has 1, its neighbours 2, and
// so on; 0 is not reached. Reset before each new origin, or every cell keeps the smaller of its two
// distances.
class MapDistanceDistribution {
 public:
  CellGrid<int> valueArray;

  void Reset();  // leaves the outermost ring of cells, which only rays reach

  void SetValue(int x, int y, int v) { valueArray(x, y) = v; }
  // Of the cell itself with NONE, else of its neighbour.
  int GetValue(int x, int y, DIRECTION direction = DIRECTION::NONE) const;

  // Walking: without a limit; within `distance` steps; by steps that can be flown as well.
  void GenerateRadially(int x, int y);
  void GenerateDistance(int x, int y, int distance);
  void GenerateDistanceFloor(int x, int y, int distance);

  // Walking: all of the origin's room, and `distance` steps anywhere.
  void GenerateInRoomDistanceForWalk(int x, int y, int distance);
  // Flying: within the origin's room and `distance` steps.
  void GenerateInRoomDistanceForFly(int x, int y, int distance);
  // The eight lines from an origin in a room, through everything.
  void GenerateInRoomDistanceForRay(int x, int y, int distance);

  // The reached cells from near to far; equally far ones row by row.
  std::vector<POINT> NearSort() const;

 private:
  template <class Exits>
  void Expand(POINT origin, Exits exits);

  std::vector<POINT> queue_;
};

}  // namespace RogueLib
