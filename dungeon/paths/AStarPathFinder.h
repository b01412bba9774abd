#pragma once

#include <cstdint>
#include <vector>

#include "dungeon/map/CellGrid.h"
#include "dungeon/paths/PriorityQueue.h"

namespace RogueLib::Algorithm::AStar {

// A cell as one mover sees it.
struct GridData {
  uint8_t direction = 0;  // the set of DIRECTION by which it may be left
  int cost = 0;           // of entering it; 0: it is closed

  void Reset() { *this = {}; }
};
using Grid = CellGrid<GridData>;

struct PathFinderNode {
  int X = 0;
  int Y = 0;
  int C = 0;    // the cost from the start
  float S = 0;  // C + H
  float H = 0;  // the estimate of what is left
  int PX = 0;   // the cell before it
  int PY = 0;

  POINT Cell() const { return {X, Y}; }
};

struct ComparePFNode {
  bool operator()(const PathFinderNode& a, const PathFinderNode& b) const { return a.S < b.S; }
};

// Routes over a grid of costs that its owner writes before each search.
class PathFinder {
 public:
  using Route = std::vector<PathFinderNode>;

  // From the start, which is node 0, to the end; valid until the next search. None when there is no
  // route, or none among `searchLimit` nodes. With heavyDiagonals a diagonal step costs double.
  //
  // The first one heads eagerly for the end, and its route need not be the cheapest.
  const Route* FindPath(const Grid& grid, POINT start, POINT end, bool heavyDiagonals,
                        int searchLimit);
  const Route* FindPathForStraightlineDistance(const Grid& grid, POINT start, POINT end,
                                               bool heavyDiagonals, int searchLimit);

 private:
  // What the two lists hold of a cell, so that they are seldom searched.
  struct Visits {
    int openCount = 0;
    int openCost = 0;     // of the one open node; -1 when it has to be looked up
    int closedCost = -1;  // of the first closed node
  };

  const Route* Search(const Grid& grid, POINT start, POINT end, bool heavyDiagonals,
                      int searchLimit, float (*estimate)(POINT offset));
  void Clear();
  void Open(const PathFinderNode& node);
  bool IsKnownAsCheap(POINT cell, int cost) const;
  void KeepRoute();

  PriorityQueue<PathFinderNode, ComparePFNode> mOpen;
  Route mClose;
  CellGrid<Visits> visits_;
  std::vector<POINT> visited_;
};

}  // namespace RogueLib::Algorithm::AStar
