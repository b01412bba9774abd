/*
 * Stamps one layout map onto the floor from the top left corner, then lays a randomly drawn room
 * over each slot that can be filled. The two stages meet in rmm: the layout leaves door bits,
 * start points and its highest room number there, and the slot rooms use these to open doors, to
 * decide whether to add starts and to number themselves. So the whole layout has to be stamped and
 * its points counted before the first slot is filled, and the map chips are settled last.
 */
#include "dungeon/generation/layout/MapTypeA.h"

#include "dungeon/Run.h"
#include "dungeon/generation/spawn/LotsTable.h"
#include "dungeon/generation/spawn/SpawnSources.h"
#include "dungeon/map/events/EventText.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/text/Text.h"
#include "masterdata/tables/core/ColumnTexts.h"

namespace RogueLib::MAP::Generator {
namespace {

// Cells keep their room number in a uint8_t, where 256 would wrap round to 0. Throwing here keeps
// the casts further down lossless.
int CheckedRoomNo(int roomNo) {
  if (roomNo < 0 || roomNo > UINT8_MAX) throw engine::Error("Rooms are numbered up to 255");
  return roomNo;
}

// As ForEachTile, without the tiles that would lie off the grid.
template <class Visit>
void ForEachTileOnGrid(const TmxData& tmx, POINT origin, Visit visit) {
  ForEachTile(tmx, origin, [&](Tile tile, POINT cell) {
    if (cell.InMapArray()) visit(tile, cell);
  });
}

// Only reports. Generation goes on, and ForEachTileOnGrid drops the tiles beyond the edge.
void LogIfOverhanging(const TmxData& tmx, POINT origin, const std::string& name) {
  if (origin.x + tmx.width <= CONST::MAX_WIDTH && origin.y + tmx.height <= CONST::MAX_HEIGHT)
    return;
  engine::Log::Error("Room map " + name + " reaches beyond the floor");
}

}  // namespace

void MapTypeA::GenerateMap() {
  FillBase(rmm.stageData->PrimaryBaseName());
  const std::string name = ChooseLayout();
  const TmxData& layout = RoomMap(name);
  Configure::Log("Dev", "MapGenerate(TypeA) TmxId:" + name);
  LogIfOverhanging(layout, {0, 0}, name);

  StampLayout(layout);
  // Has to run before any slot is filled: FillSlot raises maxRoomNo and enters counts from the
  // room's row, which a later pass over all the rooms would overwrite.
  CountLayoutPoints();
  roomGroupIdList = Master::ParseRoomGroups(rmm.stageData->RandomRoomGroupId);
  // Taken now because slot rooms append to the same list. Tested later, the first slot's start
  // would shut out those that follow.
  layoutHasStart_ = !rmm.startPointList.empty();
  for (const std::string& objectText : layout.idxValueDataList) FillSlot(objectText);
  WriteMapchipId();
}

std::string MapTypeA::ChooseLayout() const {
  std::string list = rmm.stageData->DriverParam;
  if (list.starts_with('{')) {
    const SharedJson params = EventText::Object(list);
    if (!params) throw engine::Error("Its driver parameter is no JSON object");
    if (params->contains("stageParam")) {
      list = EventText::Member(*params, "stageParam");
    } else {
      engine::Log::Error("stageのdriverParamが異常(stageParam):" + list);
    }
  }

  const Master::WeightedNames layouts = Master::ParseLayouts(list);
  std::string name = layouts.names.front();
  // Without weights the first name is taken and no dice are rolled.
  if (!layouts.weights.empty()) name = Spawn::LotsTable(layouts.names, layouts.weights).Draw();
  if (name.empty()) throw engine::Error("It names no layout that has a weight");
  return name;
}

void MapTypeA::WriteTile(Tile tile, POINT place, bool isWall) {
  WriteGround(tile, place, isWall);
  if (tile.data.floortype == Tile::kNoSlant) mapTempArray[place].isSlantProtection = true;
  const int chip = rmm.baseGetMapChipNo(tile.data.mapchipBase);
  rmm.mapArray[place].baseMapChipId = chip;
  WriteUpperChips(tile, place, true);
}

void MapTypeA::StampLayout(const TmxData& layout) {
  rmm.maxRoomNo = 0;
  ForEachTileOnGrid(layout, {0, 0}, [this](Tile tile, POINT place) {
    const int roomNo = CheckedRoomNo(tile.data.roomId);
    if (tile.IsDrawn()) {
      WriteTile(tile, place, tile.IsWall() || tile.data.floortype == Tile::kShutDoor);
      rmm.mapArray[place].roomNo = static_cast<uint8_t>(roomNo);
      rmm.mapArray[place].isDoorBit = tile.IsDoor();
      // Only drawn tiles raise the maximum. Slot rooms are numbered on from it: if it ends at 4,
      // the first slot that gets a room becomes room 5.
      rmm.maxRoomNo = std::max(rmm.maxRoomNo, roomNo);
    }
    RecordStart(tile, place);
    RecordMarks(tile, place, roomNo, true);
    if (roomNo != 0) rmm.roomDict[roomNo].position.push_back(place);
  });
}

// A room of the layout gets as many enemies, items and traps as it has points for them.
void MapTypeA::CountLayoutPoints() {
  for (int roomNo = 1; roomNo <= rmm.maxRoomNo; ++roomNo) {
    const auto count = [roomNo](const auto& table) {
      return static_cast<int>(Spawn::OfRoom(table, roomNo).size());
    };
    rmm.roomLotsCountDict[roomNo] = {count(rmm.enemyPointDictList), count(rmm.itemPointDictList),
                                     count(rmm.trapPointDictList)};
  }
}

void MapTypeA::FillSlot(const std::string& objectText) {
  const SharedJson slot = EventText::Object(objectText);
  if (!slot) throw engine::Error("An object of its layout is no JSON object: " + objectText);
  if (EventText::Member(*slot, "type") != "random") return;

  const auto number = [&](const char* key) {
    // A value that does not read as a number becomes -1. As x or y that lies off the grid, so the
    // slot is refused below without a draw.
    return ToInt32(EventText::Member(*slot, key)).value_or(-1);
  };
  const POINT origin(number("x"), number("y"));
  const Master::RoomData* row =
      origin.InMapArray() ? selectRoom(number("width"), number("height")) : nullptr;
  // A slot that cannot be filled is only logged: the layout's own tiles stay as they are and no
  // room number is used up.
  if (!row) {
    return engine::Log::Error("Stage " + std::to_string(rmm.loadedStageId) +
                              " has no room for the slot " + objectText);
  }
  const TmxData& room = RoomMap(row->TmxFileName);
  LogIfOverhanging(room, origin, row->TmxFileName);

  const int roomNo = rmm.maxRoomNo = CheckedRoomNo(rmm.maxRoomNo + 1);
  // Unlike the layout's rooms, a slot room takes its counts from its table row, not from the
  // points on its map.
  rmm.roomLotsCountDict[roomNo] = {row->EnemyLotsCount, row->ItemLotsCount, row->TrapLotsCount};
  rmm.roomDict[roomNo].eventCommand = row->EventCommand;
  ForEachTileOnGrid(room, origin, [&](Tile tile, POINT place) {
    if (tile.IsDrawn()) StampRoomTile(tile, place, roomNo);
  });
}

// The size has to match exactly, since a slot is a hole of fixed size in the layout. Null when no
// room of the stage's groups has that size.
const Master::RoomData* MapTypeA::selectRoom(int width, int height) const {
  std::vector<const Master::RoomData*> candidates = RoomsOfGroups(roomGroupIdList);
  std::erase_if(candidates, [&](const Master::RoomData* row) {
    return row->Width != width || row->Height != height;
  });
  return candidates.empty() ? nullptr : run::Dice().Lots(candidates);
}

void MapTypeA::StampRoomTile(Tile tile, POINT place, int roomNo) {
  // Relies on the door bits that StampLayout has set. The cell keeps the layout's room number and
  // does not join the new room's positions.
  if (tile.IsWall() && rmm.mapArray[place].isDoorBit) {
    OpenDoor(place);
    return WriteUpperChips(tile, place, false);
  }
  WriteTile(tile, place, tile.IsWall());
  // A wall without a room id stays out of the room. One that has an id joins it, but is turned
  // away below, before any marks are recorded.
  if (tile.IsWall() && tile.data.roomId == 0) return;
  rmm.mapArray[place].roomNo = static_cast<uint8_t>(roomNo);
  rmm.roomDict[roomNo].position.push_back(place);
  if (tile.IsWall()) return;

  if (tile.StartMark() != 0) {
    // Starts on slot rooms count only when the layout has none of its own. Their cells become
    // teleport points either way.
    if (!layoutHasStart_) rmm.startPointList.push_back(place);
    rmm.teleportPointList.push_back(place);
  }
  RecordMarks(tile, place, roomNo, false);
}

// A door of the layout breaks through the wall of the room that is laid over it.
void MapTypeA::OpenDoor(POINT place) {
  const int chip = rmm.baseGetMapChipNo(MapManager::kGroundChip);
  FLOOR& cell = rmm.mapArray[place];
  cell.floorBit = FLOOR::TYPE::FLOOR;
  cell.isWalkBit = 1;
  cell.baseMapChipId = chip;
  mapTempArray[place].isMapChipFix = true;
  for (const Step& step : kSteps) mapTempArray[place + step.offset].isMapChipFix = false;
}

}  // namespace RogueLib::MAP::Generator
