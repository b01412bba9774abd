/*
 * Searches a route by always expanding the open node with the lowest sum of cost so far and
 * estimate. Cells are not moved between lists but may be queued again when a cheaper way appears;
 * Visits keeps counts and costs per cell, so that this is mostly decided without a search. When
 * the end is popped, KeepRoute cuts the closed list down to the route, and the caller gets a
 * pointer to that member. Each search begins by clearing the former one.
 */
#include "dungeon/paths/AStarPathFinder.h"

#include <algorithm>
#include <cstdlib>

#include "dungeon/paths/Steps.h"

namespace RogueLib::Algorithm::AStar {
namespace {

// Clockwise from the north, the straight ones first.
constexpr std::array<Step, 8> kRouteSteps = {kSteps[2], kSteps[1], kSteps[3], kSteps[0],
                                             kSteps[5], kSteps[7], kSteps[6], kSteps[4]};

}  // namespace

float PathFinder::TwiceTheCrossSteps(POINT offset) {
  // An offset of (3, -4) gives 14. Doubling weighs nearness to the end above the cost so far.
  return static_cast<float>(2 * (std::abs(offset.x) + std::abs(offset.y)));
}

const PathFinder::Route* PathFinder::Search(const std::function<GridData(int x, int y)>& grid,
                                            POINT start, POINT end, bool heavyDiagonals,
                                            int searchLimit, float (*estimate)(POINT offset)) {
  Clear();
  if (!start.InMapArray() || !end.InMapArray()) return nullptr;
  // The start names itself as the cell before it. As the only open node it is popped first,
  // whatever its estimate.
  Open({start.x, start.y, 0, 2, 2, start.x, start.y});
  while (mOpen.Count() > 0) {
    const PathFinderNode node = mOpen.Pop();
    const POINT cell = node.Cell();
    if (cell == end) {
      mClose.push_back(node);
      KeepRoute();
      return &mClose;
    }
    // The end is tested first, so it still counts when it is popped at the limit.
    if (std::ssize(mClose) > searchLimit) return nullptr;

    Visits& visits = visits_[cell];
    --visits.openCount;
    // A cell may be popped again; only its first closed cost is kept.
    if (visits.closedCost < 0) visits.closedCost = node.C;
    mClose.push_back(node);

    const uint8_t exits = grid(cell.x, cell.y).direction;
    for (const Step& step : kRouteSteps) {
      const POINT next = cell + step.offset;
      if (!step.IsIn(exits) || !next.InMapArray()) continue;
      const int entry = grid(next.x, next.y).cost;
      const int cost = node.C + entry * (heavyDiagonals && !step.IsCross() ? 2 : 1);
      if (entry <= 0 || IsKnownAsCheap(next, cost)) continue;
      const float left = estimate(next - end);
      Open({next.x, next.y, cost, static_cast<float>(cost) + left, left, cell.x, cell.y});
    }
  }
  return nullptr;
}

void PathFinder::Clear() {
  mOpen.Clear();
  mClose.clear();
  // Only cells touched by the last search are reset, which spares a pass over the whole grid.
  for (const POINT& cell : visited_) visits_[cell] = {};
  visited_.clear();
}

void PathFinder::Open(const PathFinderNode& node) {
  Visits& visits = visits_[node.Cell()];
  // With a second open node for the cell, one number no longer suffices, and -1 sends
  // IsKnownAsCheap to the list.
  visits.openCost = visits.openCount == 0 ? node.C : -1;
  ++visits.openCount;
  visited_.push_back(node.Cell());
  mOpen.Push(node);
}

// A cell may stand several times in either list. Only its first node there counts.
bool PathFinder::IsKnownAsCheap(POINT cell, int cost) const {
  const Visits& visits = visits_[cell];
  if (visits.closedCost >= 0 && visits.closedCost <= cost) return true;
  if (visits.openCount == 0) return false;
  if (visits.openCost >= 0) return visits.openCost <= cost;
  // The open count is above 0 here, so find() does hit a node and may be dereferenced.
  return std::ranges::find(mOpen.Items(), cell, &PathFinderNode::Cell)->C <= cost;
}

// Leaves in mClose the nodes that lead to its last one.
void PathFinder::KeepRoute() {
  auto kept = mClose.rbegin();
  // A cell is closed before its followers are opened, so one backward pass meets every
  // predecessor. With A, B, C, D closed and the route A, B, D, the nodes gather at the tail as A,
  // B, D, and the rest is erased.
  for (auto node = kept + 1; node != mClose.rend(); ++node) {
    if (node->Cell().Equals(kept->PX, kept->PY)) *++kept = *node;
  }
  mClose.erase(mClose.begin(), kept.base() - 1);
}

}  // namespace RogueLib::Algorithm::AStar
