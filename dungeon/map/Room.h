#pragma once

#include <string>
#include <vector>

#include "dungeon/core/grid/POINT.h"
#include "foundation/collections/OrderedMap.h"

namespace RogueLib::MAP::ROOM {

// One room of a floor.
struct DATA {
  std::string eventCommand;     // of its template
  std::vector<POINT> position;  // its cells, doors included

  // Its cells and the ring around them, by KeyOf. A cell that touches the room with one corner only
  // has the keypad digit of that corner (7, 9, 1 or 3), all others have 5.
  OrderedMap<int, int> maskPattern;

  static constexpr int KeyOf(const POINT& cell) { return cell.y * 128 + cell.x; }
  static constexpr POINT CellOf(int key) { return {key % 128, key / 128}; }
};

}  // namespace RogueLib::MAP::ROOM
