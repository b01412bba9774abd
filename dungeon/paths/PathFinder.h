#pragma once

// Searches over the cells of a floor: paths and reach within a budget, corridors, straight lines,
// neighbourhoods. Which cells may be entered is the caller's to say, with a step cost or a test of
// cells, as a rule one of MapManager's. Nothing here draws or changes the floor.
//
// Of equally good answers each search gives a definite one, and recorded runs depend on which: the
// order in which cells are visited is part of the result.
//
// Routes around other characters are found by AStarPathFinder.h, distances from one cell to all
// others by MapDistanceDistribution.h.

#include <array>
#include <cstdint>
#include <functional>
#include <optional>
#include <vector>

#include "dungeon/paths/Steps.h"

namespace RogueLib {

class PathFinder {
 public:
  using P = POINT;
  using Cells = std::vector<POINT>;

  // The cost of a step to a neighbour: 1 or more, kBlocked when there is no such step. It must give
  // the same answer during one search and start no other. Cells off the grid are never entered.
  using Stepable = std::function<int(P from, P to)>;
  using Predicate = std::function<bool(P)>;
  static constexpr int kBlocked = 9999;

  PathFinder();

  // Floods the floor from a cell until the budget is spent. `isWalkable` is a Stepable or anything
  // that is called like one, and is then inlined.
  template <class StepCost>
  void updateMoveCostTable(P from, int movePoint, const StepCost& isWalkable) {
    Flood(from, movePoint, &isWalkable, [](const void* cost, P cell, Costs& costs) {
      for (size_t i = 0; i < kSteps.size(); ++i) {
        costs[i] = (*static_cast<const StepCost*>(cost))(cell, cell + kSteps[i].offset);
      }
    });
  }
  int Rest(P cell) const;  // the budget left on arrival, in the last flood; -1: not reached

  // The cells after `from`, up to `to`: empty when the two are one, none when there is no path.
  template <class StepCost>
  std::optional<Cells> FindPath(P from, P to, int movePoint, const StepCost& isWalkable) {
    updateMoveCostTable(from, movePoint, isWalkable);
    return FloodedPath(from, to);
  }

  // All cells within a budget of 40, column by column.
  template <class StepCost>
  Cells FindFill(P pos, bool includeCenter, const StepCost& isWalkable) {
    updateMoveCostTable(pos, kFillBudget, isWalkable);
    return FloodedCells(pos, includeCenter);
  }

  // Along a corridor, up to a fork or a dead end. The second one walks the current floor, cuts no
  // corners and stops before rooms.
  static Cells FindOneWay(P startPos, DIRECTION startDir, const Stepable& isWalkable);
  static Cells FindOneWay2(P startPos, DIRECTION startDir);

  // Up to `distance` cells in a line; with includeStop also the one that blocks it.
  static Cells FindStraight(P pos, DIRECTION dir, int distance, bool includeStop,
                            const Stepable& isWalkable);
  static Cells FindStraightForStepThrowableNow(P pos, DIRECTION dir, int distance,
                                               bool includeStop);

  // The cells of a square that pass the test, column by column.
  static Cells FindAround(P pos, int distance, bool includeCenter, const Predicate& isWalkable);
  // The nearest of those, and of equally near ones the farthest from the player; else `pos`.
  static POINT FindNearest(P pos, int limit, bool includeCenter, const Predicate& isWalkable);

  static void Register();

 private:
  static constexpr int kFillBudget = 40;

  using Costs = std::array<int, kSteps.size()>;
  using AskCosts = void (*)(const void* isWalkable, P cell, Costs& costs);

  struct Exits {
    Costs costs;
    uint8_t open = 0;    // bit i: kSteps[i] can be taken
    uint64_t flood = 0;  // in which they were asked
  };

  void Flood(P from, int movePoint, const void* isWalkable, AskCosts ask);
  static void Learn(P cell, const void* isWalkable, AskCosts ask, Exits& exits);
  std::optional<Cells> FloodedPath(P from, P to) const;
  Cells FloodedCells(P centre, bool includeCenter) const;

  // By cell, row by row.
  std::vector<int> rest_;
  std::vector<uint8_t> fromDir_;  // the row of kSteps by which it was reached
  std::vector<Exits> exits_;
  std::vector<int> stack_;
  uint64_t floodCount_ = 0;
};

}  // namespace RogueLib
