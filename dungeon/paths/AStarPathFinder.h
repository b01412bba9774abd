#pragma once

#include <cstdint>
#include <functional>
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

// Routes over cells that have a cost.
class PathFinder {
 public:
  using Route = std::vector<PathFinderNode>;

  // `grid` is a Grid, or a function that gives the GridData of (x, y) when it is needed.
  //
  // The route runs from the start, which is node 0, to the end, and is valid until the next search.
  // None when there is no route, or none among `searchLimit` nodes. With heavyDiagonals a diagonal
  // step costs double. FindPath heads eagerly for the end: its route need not be the cheapest.
  template <class Cells>
  const Route* FindPath(const Cells& grid, POINT start, POINT end, bool heavyDiagonals,
                        int searchLimit) {
    return Search(std::cref(grid), start, end, heavyDiagonals, searchLimit, TwiceTheCrossSteps);
  }
  template <class Cells>
  const Route* FindPathForStraightlineDistance(const Cells& grid, POINT start, POINT end,
                                               bool heavyDiagonals, int searchLimit) {
    return Search(std::cref(grid), start, end, heavyDiagonals, searchLimit,
                  [](POINT offset) { return offset.Length(); });
  }

 private:
  // What the two lists hold of a cell, so that they are seldom searched.
  struct Visits {
    int openCount = 0;
    int openCost = 0;     // of the one open node; -1 when it has to be looked up
    int closedCost = -1;  // of the first closed node
  };

  static float TwiceTheCrossSteps(POINT offset);

  const Route* Search(const std::function<GridData(int x, int y)>& grid, POINT start, POINT end,
                      bool heavyDiagonals, int searchLimit, float (*estimate)(POINT offset));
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
