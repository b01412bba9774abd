/*
 * Fills a grid with step counts from an origin, stored as steps + 1 so that 0 can mean unreached.
 * Most generators hand Expand a rule for the exits of a cell, and Expand spreads over the floor;
 * the ray variant writes its lines directly. None of them clears the grid, so Reset comes before a
 * fresh measurement. Readers then take single values or the sorted list of reached cells.
 */
#include "dungeon/paths/MapDistanceDistribution.h"

#include <algorithm>

#include "dungeon/Run.h"

namespace RogueLib {

void MapDistanceDistribution::Reset() {
  for (int y = 1; y < valueArray.kHeight - 1; ++y) {
    std::fill_n(&valueArray(1, y), valueArray.kWidth - 2, 0);
  }
}

int MapDistanceDistribution::GetValue(int x, int y, DIRECTION direction) const {
  return direction == DIRECTION::NONE ? valueArray(x, y) : valueArray[POINT(x, y) + direction];
}

// Breadth first. `exits(cell, steps)` is the set of directions in which a cell may be left that
// lies so many steps from the origin.
template <class Exits>
void MapDistanceDistribution::Expand(POINT origin, Exits exits) {
  if (!origin.InMapArray()) return;
  valueArray[origin] = 1;
  queue_.assign(1, origin);
  // By index, because the queue grows while it is read.
  for (size_t head = 0; head < queue_.size(); ++head) {
    const POINT cell = queue_[head];
    const int value = valueArray[cell];
    const uint8_t open = exits(cell, value - 1);
    for (const Step& step : kSteps) {
      const POINT next = cell + step.offset;
      if (!step.IsIn(open) || !next.InMapArray()) continue;
      int& known = valueArray[next];
      // A value that is as low or lower stays, which ends the spread. A higher one, left from
      // another origin, is lowered and spreads on.
      if (known != 0 && known <= value + 1) continue;
      known = value + 1;
      queue_.push_back(next);
    }
  }
}

namespace {

uint8_t DirectionsIntoRoom(const MapManager& map, POINT cell, int roomNo) {
  uint8_t directions = 0;
  if (roomNo == 0) return directions;
  for (const Step& step : kSteps) {
    if (map.mapArray[cell + step.offset].roomNo == roomNo) directions |= ToBit(step.direction);
  }
  return directions;
}

}  // namespace

void MapDistanceDistribution::GenerateRadially(int x, int y) {
  const MapManager& map = run::Map();
  Expand({x, y}, [&](POINT cell, int) { return map.mapArray[cell].walkMoveBit; });
}

void MapDistanceDistribution::GenerateDistance(int x, int y, int distance) {
  const MapManager& map = run::Map();
  Expand({x, y}, [&](POINT cell, int steps) {
    // The origin has 0 steps. With a distance of 2, cells one step away still open their exits, so
    // the highest value written is 3.
    return steps < distance ? map.mapArray[cell].walkMoveBit : 0;
  });
}

void MapDistanceDistribution::GenerateDistanceFloor(int x, int y, int distance) {
  const MapManager& map = run::Map();
  Expand({x, y}, [&](POINT cell, int steps) {
    // A direction counts only if it is open to walking and to flying.
    return steps < distance ? map.mapArray[cell].walkMoveBit & map.mapArray[cell].flyMoveBit : 0;
  });
}

void MapDistanceDistribution::GenerateInRoomDistanceForWalk(int x, int y, int distance) {
  const MapManager& map = run::Map();
  const int roomNo = map.mapArray(x, y).roomNo;
  Expand({x, y}, [&](POINT cell, int steps) {
    const int open = map.mapArray[cell].walkMoveBit;
    // The distance limits only the way outside the room: beyond it, a step must lead into a cell
    // of the origin's room. If the origin has room number 0, no such step exists and the distance
    // is a plain limit.
    return steps < distance ? open : open & DirectionsIntoRoom(map, cell, roomNo);
  });
}

void MapDistanceDistribution::GenerateInRoomDistanceForFly(int x, int y, int distance) {
  const MapManager& map = run::Map();
  const int roomNo = map.mapArray(x, y).roomNo;
  Expand({x, y}, [&](POINT cell, int steps) {
    // Here both limits hold at once: no step beyond the distance, and none out of the room. From
    // room number 0 only the origin is marked.
    if (steps >= distance) return 0;
    return map.mapArray[cell].flyMoveBit & DirectionsIntoRoom(map, cell, roomNo);
  });
}

void MapDistanceDistribution::GenerateInRoomDistanceForRay(int x, int y, int distance) {
  // Written before the test, so an origin outside a room still marks itself.
  valueArray(x, y) = 1;
  if (!run::Map().FloorIsRoom({x, y})) return;
  for (const Step& step : kSteps) {
    POINT cell = POINT(x, y) + step.offset;
    // A ray asks neither for walls nor for the room's edge; it ends at its distance or at the edge
    // of the array. A distance of 3 writes 2, 3 and 4.
    for (int steps = 1; steps <= distance && cell.InMapArray(); ++steps) {
      valueArray[cell] = steps + 1;
      cell = cell + step.offset;
    }
  }
}

std::vector<POINT> MapDistanceDistribution::NearSort() const {
  std::vector<POINT> cells;
  ForEachCell({0, 0}, {valueArray.kWidth - 1, valueArray.kHeight - 1}, [&](POINT cell) {
    if (valueArray[cell] > 0) cells.push_back(cell);
  });
  // The origin comes first with its value of 1. Being stable, the sort leaves equally distant
  // cells in the order of the visit, so the result is repeatable.
  std::ranges::stable_sort(cells, {}, [this](POINT cell) { return valueArray[cell]; });
  return cells;
}

}  // namespace RogueLib
