/*
 * Turns rows of text into map cells and a map back into text. DrawFloor passes once over the
 * playable cells to write ground, doors, goals and marks and to number the rooms by flood fill.
 * Only then does ListRooms gather each room's cells, since it reads the door and ground bits of
 * the finished pass, and the move data is written last. PictureOf reads the map alone and uses its
 * own signs for enemies and items.
 */
#include "tests/dungeon/support/DrawnFloor.h"

#include <algorithm>
#include <cctype>
#include <string_view>

#include "dungeon/core/grid/DirectionHelper.h"
#include "dungeon/map/MapManager.h"

namespace RogueLib {
namespace {

constexpr POINT kSides[] = {{0, -1}, {-1, 0}, {1, 0}, {0, 1}};

// Keeps a reference to the lines, which must outlive it.
class Drawing {
 public:
  Drawing(const std::vector<std::string>& lines, POINT corner) : lines_(lines), corner_(corner) {}

  char At(POINT cell) const {
    // A cell left of or above the corner gives a negative difference, which wraps to a huge
    // unsigned value and fails the bounds test. Such cells read as blank, as do those past the end
    // of a short line, and blank becomes wall.
    const auto x = static_cast<size_t>(cell.x - corner_.x);
    const auto y = static_cast<size_t>(cell.y - corner_.y);
    return y < lines_.size() && x < lines_[y].size() ? lines_[y][x] : ' ';
  }

  bool IsMark(POINT cell) const {
    return At(cell) == '@' || At(cell) == '>' || std::isalnum(At(cell));
  }

  // A mark belongs to a room unless corridor is all that it touches.
  bool IsRoom(POINT cell) const {
    if (!IsMark(cell)) return At(cell) == '.' || At(cell) == '~';
    // A '1' between '.' and ',' is room, one with only ',' beside it is corridor, and one among
    // walls is a room of its own.
    return Touches(cell, '.') || !Touches(cell, ',');
  }

  FLOOR::TYPE Ground(POINT cell) const {
    switch (At(cell)) {
      case ' ':
      case '#':
        return FLOOR::TYPE::WALL;
      case '%':
        return FLOOR::TYPE::ROCKWALL;
      case '~':
        return FLOOR::TYPE::WATER;
      default:
        return FLOOR::TYPE::FLOOR;
    }
  }

 private:
  bool Touches(POINT cell, char kind) const {
    return std::ranges::any_of(kSides, [&](POINT side) { return At(cell + side) == kind; });
  }

  const std::vector<std::string>& lines_;
  const POINT corner_;
};

// Numbers cells with the current maxRoomNo, which the caller raises first. A door takes the number
// but stops the fill, so a door between two rooms belongs to whichever is filled first. It reads
// the drawing, not the map, because it runs ahead of the pass that writes the cells.
void FillRoom(MapManager& map, const Drawing& drawing, POINT cell) {
  const bool isDoor = drawing.At(cell) == '+';
  if (map.mapArray[cell].roomNo != 0 || !(isDoor || drawing.IsRoom(cell))) return;
  map.mapArray[cell].roomNo = map.maxRoomNo;
  if (isDoor) return;
  for (const POINT side : kSides) FillRoom(map, drawing, cell + side);
}

void ListRooms(MapManager& map) {
  ForEachPlayableCell([&](POINT cell) {
    MAP::FLOOR& floor = map.mapArray[cell];
    if (floor.roomNo == 0) return;
    MAP::ROOM::DATA& room = map.roomDict[floor.roomNo];
    room.position.push_back(cell);
    if (floor.isDoorBit) return;
    // The mask reaches one cell beyond the room on every side, diagonals included. Doors add
    // nothing to it.
    ForEachCell(cell - POINT(1, 1), cell + POINT(1, 1),
                [&](POINT seen) { room.maskPattern[room.KeyOf(seen)] = 5; });
    if (!floor.IsGround()) return;
    floor.isTeleportBit = 1;
    map.teleportPointList.push_back(cell);
  });
}

// The first match wins, so an enemy hides the item beneath it. Letters repeat after 26: enemies 1
// and 27 are both 'a'.
char CharacterOf(const MAP::FLOOR& floor) {
  if (floor.enemyNo != 0) return static_cast<char>('a' + (floor.enemyNo - 1) % 26);
  if (floor.itemNo != 0) return '!';
  if (!floor.goalCommand.empty()) return '>';
  if (floor.IsSolid()) return floor.floorBit == FLOOR::TYPE::ROCKWALL ? '%' : '#';
  if (floor.IsWater()) return '~';
  return floor.isDoorBit ? '+' : floor.roomNo != 0 ? '.' : ',';
}

}  // namespace

std::map<char, POINT> DrawFloor(MapManager& map, const std::vector<std::string>& lines,
                                POINT corner) {
  const Drawing drawing(lines, corner);
  std::map<char, POINT> marks;
  map.maxRoomNo = 0;
  ForEachPlayableCell([&](POINT cell) {
    MAP::FLOOR& floor = map.mapArray[cell];
    floor.floorBit = drawing.Ground(cell);
    floor.isWalkBit = floor.IsGround();
    floor.isDoorBit = drawing.At(cell) == '+';
    if (drawing.At(cell) == '>') floor.goalCommand = R"({"type":"goal","stageId":0})";
    // A mark drawn twice keeps the cell visited last.
    if (drawing.IsMark(cell)) marks[drawing.At(cell)] = cell;
    if (floor.roomNo != 0 || !drawing.IsRoom(cell)) return;
    ++map.maxRoomNo;
    FillRoom(map, drawing, cell);
  });
  ListRooms(map);
  map.WriteMoveData(0, 0);
  map.WriteMoveDataEx();
  return marks;
}

std::string PictureOf(const MapManager& map, POINT player) {
  POINT first = player, last = player;
  ForEachPlayableCell([&](POINT cell) {
    if (map.mapArray[cell].IsSolid()) return;
    first = {std::min(first.x, cell.x), std::min(first.y, cell.y)};
    last = {std::max(last.x, cell.x), std::max(last.y, cell.y)};
  });
  std::string picture;
  ForEachCell(first - POINT(1, 1), last + POINT(1, 1), [&](POINT cell) {
    picture += cell == player ? '@' : CharacterOf(map.mapArray[cell]);
    // The frame is one cell wider than the open area, so the cell past last.x ends the row. Open
    // cells from x 4 to 8 give rows of 7 characters.
    if (cell.x > last.x) picture += '\n';
  });
  return picture;
}

}  // namespace RogueLib
