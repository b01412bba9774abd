#pragma once

#include <vector>

#include "dungeon/paths/AStarPathFinder.h"

namespace RogueLib {

// Finds the way of an automatic walk. It goes around traps that have been seen and floors that hurt
// where it can. Routes hold the cells after the first, and none when there is no way.
class RoutePlanner {
 public:
  // Within the screen: around enemies, or else up to them.
  std::vector<POINT> Near(const POINT& from, const POINT& to);
  // Over the whole floor, as if only rocks stood on it.
  std::vector<POINT> Far(const POINT& from, const POINT& to);

 private:
  using Blocks = bool (*)(int enemyNo);

  void WriteGrid(const POINT& northWest, const POINT& southEast, Blocks blocks);
  std::vector<POINT> Search(const POINT& from, const POINT& to);

  Algorithm::AStar::Grid gridData;
  Algorithm::AStar::PathFinder RoutePath;
};

}  // namespace RogueLib
