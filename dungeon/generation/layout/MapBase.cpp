/*
 * Holds the steps shared by the generators, which work on two grids of notes and on the map's own
 * cells. Generate clears the notes and hands over to the subclass's GenerateMap. FillBase marks
 * the base map's cells as settled, the steps for one tile write ground, chips and points, and
 * WriteMapchipId then picks chips only for cells whose mark has been taken away. Obstacle and
 * slant flags stay in the notes until CopyTempData brings them to the floor.
 */
#include "dungeon/generation/layout/MapBase.h"

#include <algorithm>

#include "dungeon/map/MapManager.h"
#include "engine/system/Log.h"
#include "masterdata/formats/StageDataManager.h"

namespace RogueLib::MAP::Generator {
namespace {

// The last passes leave out the outermost ring, so that each of their cells has all neighbours.
constexpr POINT kInnerFirst(1, 1);
constexpr POINT kInnerLast(CONST::MAX_WIDTH - 2, CONST::MAX_HEIGHT - 2);

// 0 for a cell that does not touch the room.
int MaskOf(const CellGrid<uint8_t>& isInRoom, POINT cell) {
  // A side neighbour in the room, or two corner ones, gives 5 like a room cell. A single corner
  // gives its digit: a room cell to the north-east, offset (1, -1), makes 5 + 1 + 3 = 9. All eight
  // neighbours are read, so the cell must not lie on the outermost ring.
  constexpr int kWhole = 5;
  if (isInRoom[cell]) return kWhole;
  int mask = 0;
  for (const Step& step : kSteps) {
    if (!isInRoom[cell + step.offset]) continue;
    if (step.IsCross() || mask != 0) return kWhole;
    mask = kWhole + step.offset.x - 3 * step.offset.y;  // the digit of that corner on a keypad
  }
  return mask;
}

void WriteOutline(ROOM::DATA& room, CellGrid<uint8_t>& isInRoom) {
  // The box starts inside out, so that the first cell sets all its bounds. It reaches one cell
  // beyond the room, where the outline lies, and is then cut to the inner cells.
  POINT first = kInnerLast;
  POINT last = kInnerFirst;
  for (const POINT& cell : room.position) {
    isInRoom[cell] = 1;
    first = {std::min(first.x, cell.x - 1), std::min(first.y, cell.y - 1)};
    last = {std::max(last.x, cell.x + 1), std::max(last.y, cell.y + 1)};
  }
  first = {std::max(first.x, kInnerFirst.x), std::max(first.y, kInnerFirst.y)};
  last = {std::min(last.x, kInnerLast.x), std::min(last.y, kInnerLast.y)};
  room.maskPattern.reserve(2 * room.position.size());
  ForEachCell(first, last, [&](POINT cell) {
    if (const int mask = MaskOf(isInRoom, cell)) room.maskPattern.emplace(room.KeyOf(cell), mask);
  });
  // The grid is shared by all rooms. Cells left set here would count as part of the next room.
  for (const POINT& cell : room.position) isInRoom[cell] = 0;
}

}  // namespace

void MapBase::Generate() {
  mapTempArray.Fill({});
  keepBaseMapChipId.Fill(0);
  GenerateMap();
}

const TmxData& MapBase::RoomMap(const std::string& name) {
  StageDataManager& stages = *StageDataManager::Instance();
  stages.DecodeTmx(name);
  const TmxData& tmx = *stages.tmxDataDict.at(name);
  // ForEachTile reads one entry per cell without looking for the end of the list, so a short list
  // must be refused here. The product is taken in 64 bits so that a large size cannot overflow.
  if (std::ssize(tmx.mapChipDataList) < int64_t{tmx.width} * tmx.height) {
    throw engine::Error("Room map " + name + " has fewer cells than its size says");
  }
  return tmx;
}

// The rows stay owned by the StageDataManager. A group named twice gives its rows twice.
std::vector<const Master::RoomData*> MapBase::RoomsOfGroups(const std::vector<int32_t>& groupIds) {
  std::vector<const Master::RoomData*> rows;
  for (const int32_t groupId : groupIds) {
    for (const auto& row : StageDataManager::Instance()->roomDataList) {
      if (row->GroupId == groupId) rows.push_back(row.get());
    }
  }
  return rows;
}

void MapBase::FillBase(const std::string& baseName) {
  ForEachTile(RoomMap(baseName), {0, 0}, [this](Tile tile, POINT place) {
    MapChipData& work = mapTempArray[place];
    // baseWriteMapchipId passes over settled cells, so the base chips stay wherever no later step
    // resets this mark.
    work.isMapChipFix = true;
    work.isObstacles = work.isSlantProtection = false;

    FLOOR& cell = rmm.mapArray[place];
    cell.baseMapChipId = keepBaseMapChipId[place] = tile.data.mapchipBase;
    cell.floorBit = tile.data.floortype == Tile::kWall   ? FLOOR::TYPE::WALL
                    : tile.data.floortype == Tile::kRock ? FLOOR::TYPE::ROCKWALL
                                                         : FLOOR::TYPE::NONE;
  });
}

// The caller decides what is a wall, not the tile; a pillar becomes an obstacle only when it is
// written as one.
void MapBase::WriteGround(Tile tile, POINT place, bool isWall) {
  FLOOR& cell = rmm.mapArray[place];
  if (isWall) {
    cell.floorBit = FLOOR::TYPE::WALL;
    if (tile.data.floortype == Tile::kPillar) mapTempArray[place].isObstacles = true;
  } else if (tile.data.floortype == Tile::kWater) {
    cell.floorBit = FLOOR::TYPE::WATER;
  } else {
    cell.floorBit = FLOOR::TYPE::FLOOR;
    cell.isWalkBit = 1;
  }
}

void MapBase::WriteUpperChips(Tile tile, POINT place, bool withBack) {
  FLOOR& cell = rmm.mapArray[place];
  // A chip of 0 means none, and leaves what the cell already has.
  if (withBack && tile.data.mapchipBack != 0) cell.backMapChipId = tile.data.mapchipBack;
  if (tile.data.mapchipBackFront != 0) cell.backFrontMapChipId = tile.data.mapchipBackFront;
  if (tile.data.mapchipFront != 0) cell.frontMapChipId = tile.data.mapchipFront;
}

void MapBase::RecordStart(Tile tile, POINT cell) {
  // Marks 1 and 2 both give a start and a teleport point. Mark 2 also sets the forced start, of
  // which the last one written stays.
  if (tile.StartMark() == 0 || tile.StartMark() > Tile::kForcedStart) return;
  if (tile.StartMark() == Tile::kForcedStart) rmm.startForcedPoint = cell;
  rmm.startPointList.push_back(cell);
  rmm.teleportPointList.push_back(cell);
}

void MapBase::RecordMarks(Tile tile, POINT place, int roomNo, bool mayHouseBoss) {
  constexpr int kBossHouse = 3;
  const TmxData::MapChipData& data = tile.data;
  if (tile.GoalType() != 0) rmm.goalPointList.emplace_back(place.x, place.y, tile.GoalType());

  FLOOR& cell = rmm.mapArray[place];
  if ((data.control & 1) != 0) cell.isTeleportBit = 0;
  // The bits from the fourth up hold a step number that counts from 1, with 0 for no facing. A
  // control of 49 gives 3, hence kSteps[2], and its lowest bit also takes away the teleport.
  const size_t facing = data.control >> 4;
  if (facing >= 1 && facing <= kSteps.size()) cell.enemyDirection = kSteps[facing - 1].direction;
  cell.damageCommand = data.damageCommand;

  if ((data.specialtype & 1) != 0) {
    // Any odd specialtype makes a monster house. A 3 makes a boss house only if the caller allows
    // it, and otherwise a plain one.
    const bool isBoss = mayHouseBoss && data.specialtype == kBossHouse;
    mapTempArray[place].monsterHouse = isBoss ? MapChipData::kBoss : MapChipData::kMonsters;
  }

  const auto add = [&](auto& table, const auto& value) {
    table[roomNo].emplace_back(place.x, place.y, value);
  };
  if (data.enemyType != 0) add(rmm.enemyPointDictList, data.enemyType);
  if (data.trapType != 0) add(rmm.trapPointDictList, data.trapType);
  if (data.itemType != 0) add(rmm.itemPointDictList, data.itemType);
  if (!data.eventCommand.empty()) add(rmm.eventPointDictList, data.eventCommand);
}

void MapBase::WriteMapchipId() {
  ForEachCell(kInnerFirst, kInnerLast, [this](POINT place) {
    baseWriteMapchipId(place);
    const MapChipData::House house = mapTempArray[place].monsterHouse;
    if (house != MapChipData::kNone) rmm.mapArray[place].isMonsterHouseBit = 1;
    if (house == MapChipData::kBoss) rmm.mapArray[place].isBossHouseBit = 1;
  });
  WriteOutlines();
}

void MapBase::baseWriteMapchipId(POINT place) {
  const FLOOR& cell = rmm.mapArray[place];
  // A door takes the number of the room cell beside it; between two rooms the one visited last
  // wins. This comes before the return below, because settled cells must number their doors too.
  if (cell.roomNo != 0) {
    for (const Step& step : std::span(kSteps).first(4)) {
      FLOOR& neighbour = rmm.mapArray[place + step.offset];
      if (neighbour.isDoorBit) neighbour.roomNo = cell.roomNo;
    }
  }

  // Marks the cell as settled while asking, so its chips are written only once.
  if (std::exchange(mapTempArray[place].isMapChipFix, true)) return;
  if (cell.IsGround()) return rmm.WriteGroundChips(place);
  const int shape = rmm.WriteWallChip(place);
  if (std::ranges::count(rmm.usedMapchipIndex, shape) == 0) rmm.usedMapchipIndex.push_back(shape);
}

void MapBase::WriteOutlines() {
  CellGrid<uint8_t> isInRoom;
  for (int roomNo = 1; roomNo <= rmm.maxRoomNo; ++roomNo) {
    // Asked first, because operator[] would add an empty room for a missing number. A gap in the
    // numbers is logged, and the other rooms still get their outlines.
    if (rmm.roomDict.contains(roomNo)) {
      WriteOutline(rmm.roomDict[roomNo], isInRoom);
    } else {
      engine::Log::Error("Stage " + std::to_string(rmm.loadedStageId) + " has no room " +
                         std::to_string(roomNo));
    }
  }
}

void MapBase::CopyTempData() {
  // The outermost ring is left out, so obstacle and slant marks noted there do not reach the
  // floor.
  ForEachCell(kInnerFirst, kInnerLast, [this](POINT cell) {
    rmm.mapArray[cell].isObstacles = mapTempArray[cell].isObstacles;
    rmm.mapArray[cell].isSlantProtection = mapTempArray[cell].isSlantProtection;
  });
}

}  // namespace RogueLib::MAP::Generator
