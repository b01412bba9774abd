/*
 * Searches the grid of a floor in two ways. The flood leaves in its tables the best budget left in
 * each reached cell and the step that led there; Rest, FloodedPath and FloodedCells only read
 * them, so they answer for the last flood alone. The corridor, line and square searches are static
 * and keep nothing between calls. A corridor or line search given a step cost takes any cost above
 * 1 as blocked, while the flood pays whatever is below kBlocked.
 */
#include "dungeon/paths/PathFinder.h"

#include <algorithm>
#include <bit>

#include "dungeon/Run.h"
#include "dungeon/core/grid/DIRECTIONExtension.h"
#include "engine/system/Error.h"

namespace RogueLib {
namespace {

constexpr int kWidth = MAP::CONST::MAX_WIDTH;
constexpr int kHeight = MAP::CONST::MAX_HEIGHT;
constexpr size_t kCellCount = size_t{kWidth} * kHeight;
constexpr int kCrossSteps = 4;  // the straight ones stand first in kSteps

// Serves for offsets too, as it is linear: the step (-1, 1) is kWidth - 1 places on.
constexpr int IndexOf(POINT cell) { return cell.y * kWidth + cell.x; }
constexpr POINT CellAt(int index) { return {index % kWidth, index / kWidth}; }

// Whoever follows a corridor turns by no more than a quarter.
uint8_t DirectionsBehind(DIRECTION heading) {
  const DIRECTION back = DIRECTIONExtension::Inverse(heading);
  return ToBit(back) | ToBit(DIRECTIONExtension::Rotate(back, 1)) |
         ToBit(DIRECTIONExtension::Rotate(back, -1));
}

// Steps on while `choose(cell, heading)` has a direction. A ring ends when it has been long enough.
template <class Choose>
PathFinder::Cells FollowCorridor(POINT cell, DIRECTION heading, Choose choose) {
  PathFinder::Cells cells;
  while (cells.size() < kCellCount) {
    heading = choose(cell, heading);
    if (heading == DIRECTION::NONE || !(cell + heading).InMapArray()) break;
    cell = cell + heading;
    cells.push_back(cell);
  }
  return cells;
}

// The straight steps among `open` that lead towards `direction`: two for a free diagonal.
uint8_t CrossStepsTowards(DIRECTION direction, uint8_t open) {
  // NONE has no row in kSteps and so forces nothing. NORTHEAST, with offset (1, -1), asks for EAST
  // and NORTH, of which `open` keeps those that can be walked.
  const auto wanted = std::ranges::find(kSteps, direction, &Step::direction);
  if (wanted == kSteps.end()) return 0;
  return open &
         (ToBit(POINT(wanted->offset.x, 0).ToDir()) | ToBit(POINT(0, wanted->offset.y).ToDir()));
}

// The one way on through a corridor; NONE at a fork or an end. Straight steps beat diagonal ones.
DIRECTION WayOn(const MapManager& map, POINT cell, DIRECTION heading) {
  const uint8_t open = map.mapArray[cell].walkMoveBit & ~DirectionsBehind(heading);
  const Step* choice = nullptr;
  for (const Step& step : kSteps) {
    if (!step.IsIn(open) || map.IsInRoom(cell + step.offset) != 0) continue;
    if (!choice) {
      // Relies on the straight steps standing first in kSteps. A second straight step is a fork,
      // and so is a second diagonal when no straight one was found; a diagonal beside a straight
      // step is passed over.
      choice = &step;
    } else if (!choice->IsCross() || step.IsCross()) {
      return DIRECTION::NONE;
    }
  }
  return choice ? choice->direction : DIRECTION::NONE;
}

}  // namespace

PathFinder::PathFinder() : rest_(kCellCount, -1), fromDir_(kCellCount), exits_(kCellCount) {}

// Last in, first out, so a cell is expanded again whenever it is reached with more budget. That
// happens many times, which is why its costs are asked only once.
void PathFinder::Flood(P from, int movePoint, const void* isWalkable, AskCosts ask) {
  // The count starts at 1, so the 0 in fresh Exits is never current, and stale entries need no
  // clearing. The tables are reset even for an unusable start, after which Rest answers -1
  // everywhere.
  const uint64_t flood = ++floodCount_;
  std::ranges::fill(rest_, -1);
  std::ranges::fill(fromDir_, 0);
  if (!from.InMapArray() || movePoint < 0) return;

  rest_[IndexOf(from)] = movePoint;
  stack_.assign(1, IndexOf(from));
  while (!stack_.empty()) {
    const int index = stack_.back();
    stack_.pop_back();
    const int budget = rest_[index];
    if (budget == 0) continue;

    Exits& exits = exits_[index];
    if (exits.flood != flood) {
      Learn(CellAt(index), isWalkable, ask, exits);
      if (floodCount_ != flood) throw engine::Error("A step cost has started another search");
      exits.flood = flood;
    }
    for (unsigned open = exits.open; open != 0; open &= open - 1) {
      const int row = std::countr_zero(open);
      // Cannot wrap into a neighbouring row, because Learn has dropped the steps that leave the
      // grid.
      const int next = index + IndexOf(kSteps[row].offset);
      const int left = budget - exits.costs[row];
      // Of two equally good arrivals a straight one stays, a diagonal one gives way.
      if (left < rest_[next] || (left == rest_[next] && fromDir_[next] < kCrossSteps)) continue;
      rest_[next] = left;
      fromDir_[next] = static_cast<uint8_t>(row);
      stack_.push_back(next);
    }
  }
}

// Asks about all eight neighbours, even those off the grid, so a step cost must have an answer for
// them too. Flood reads only the costs whose bit is set in `open`.
void PathFinder::Learn(P cell, const void* isWalkable, AskCosts ask, Exits& exits) {
  ask(isWalkable, cell, exits.costs);
  exits.open = 0;
  for (size_t row = 0; row < kSteps.size(); ++row) {
    if (exits.costs[row] >= kBlocked || !(cell + kSteps[row].offset).InMapArray()) continue;
    exits.costs[row] = std::max(exits.costs[row], 1);  // a free step would flood for ever
    exits.open |= 1 << row;
  }
}

int PathFinder::Rest(P cell) const { return cell.InMapArray() ? rest_[IndexOf(cell)] : -1; }

// Undoes the noted steps from `to` back to `from`, which must be the origin of the last flood. As
// each step costs at least 1, the budget grows on the way back and the walk cannot circle.
std::optional<PathFinder::Cells> PathFinder::FloodedPath(P from, P to) const {
  if (Rest(to) < 0) return std::nullopt;
  Cells path;
  for (P cell = to; cell != from; cell = cell - kSteps[fromDir_[IndexOf(cell)]].offset) {
    path.push_back(cell);
  }
  std::ranges::reverse(path);
  return path;
}

PathFinder::Cells PathFinder::FloodedCells(P centre, bool includeCenter) const {
  Cells cells;
  for (int x = 0; x < kWidth; ++x) {
    for (int y = 0; y < kHeight; ++y) {
      if (Rest({x, y}) >= 0 && (includeCenter || !centre.Equals(x, y))) cells.emplace_back(x, y);
    }
  }
  return cells;
}

// Goes on only while exactly one of the five directions not behind is open. Unlike in WayOn, a
// straight and a diagonal step together already make a fork.
PathFinder::Cells PathFinder::FindOneWay(P startPos, DIRECTION startDir,
                                         const Stepable& isWalkable) {
  if (!startPos.InMapArray()) return {};
  return FollowCorridor(startPos, startDir, [&](P cell, DIRECTION heading) {
    const uint8_t behind = DirectionsBehind(heading);
    DIRECTION choice = DIRECTION::NONE;
    for (const Step& step : kSteps) {
      if (step.IsIn(behind) || isWalkable(cell, cell + step.offset) > 1) continue;
      if (choice != DIRECTION::NONE) return DIRECTION::NONE;
      choice = step.direction;
    }
    return choice;
  });
}

PathFinder::Cells PathFinder::FindOneWay2(P startPos, DIRECTION startDir) {
  const MapManager& map = run::Map();
  uint8_t forced = CrossStepsTowards(startDir, map.mapArray[startPos].walkMoveBit);
  if (std::popcount(forced) > 1) return {};
  return FollowCorridor(startPos, startDir, [&](P cell, DIRECTION heading) {
    // Hands out the forced step once, then 0, which reads as NONE and leaves the choice to WayOn.
    const auto first = static_cast<DIRECTION>(std::exchange(forced, 0));
    if (first == DIRECTION::NONE) return WayOn(map, cell, heading);
    return map.IsInRoom(cell + first) != 0 ? DIRECTION::NONE : first;
  });
}

PathFinder::Cells PathFinder::FindStraight(P pos, DIRECTION dir, int distance, bool includeStop,
                                           const Stepable& isWalkable) {
  Cells cells;
  for (int i = 0; i < distance && pos.InMapArray(); ++i) {
    const P next = pos + dir;
    const bool isBlocked = isWalkable(pos, next) > 1;
    if (!isBlocked || includeStop) cells.push_back(next);
    if (isBlocked) break;
    pos = next;
  }
  return cells;
}

PathFinder::Cells PathFinder::FindStraightForStepThrowableNow(P pos, DIRECTION dir, int distance,
                                                              bool includeStop) {
  return FindStraight(pos, dir, distance, includeStop, run::Map().StepThrowableNow());
}

PathFinder::Cells PathFinder::FindAround(P pos, int distance, bool includeCenter,
                                         const Predicate& isWalkable) {
  Cells cells;
  const int64_t reach = distance;
  const auto within = [](int64_t place, int least, int most) {
    return static_cast<int>(std::clamp<int64_t>(place, least, most));
  };
  // The limits reach one past the grid, so a square wholly outside has its first column or row
  // beyond its last and the loops do not run. Clamping both ends to the grid would leave an edge
  // line instead. The 64-bit reach keeps a huge distance from overflowing.
  const P first(within(pos.x - reach, 0, kWidth), within(pos.y - reach, 0, kHeight));
  const P last(within(pos.x + reach, -1, kWidth - 1), within(pos.y + reach, -1, kHeight - 1));
  for (int x = first.x; x <= last.x; ++x) {
    for (int y = first.y; y <= last.y; ++y) {
      if ((includeCenter || !pos.Equals(x, y)) && isWalkable({x, y})) cells.emplace_back(x, y);
    }
  }
  return cells;
}

POINT PathFinder::FindNearest(P pos, int limit, bool includeCenter, const Predicate& isWalkable) {
  if (includeCenter && isWalkable(pos)) return pos;
  const P player = PlayerManager::HasInstance() ? run::Player().position : P();
  const Cells cells = FindAround(pos, limit, includeCenter, isWalkable);
  const auto nearest = std::ranges::min_element(cells, {}, [&](P cell) {
    // Distance from the player only breaks ties: two cells at length 1 from `pos`, 3 and 5 from
    // the player, score 0.997 and 0.995, and the second wins.
    return (cell - pos).Length() + (cell - player).Length() / -1000.0f;
  });
  return nearest == cells.end() ? pos : *nearest;
}

}  // namespace RogueLib
