// The finished layout goes into the floor's rooms, points and cells.

#include "dungeon/generation/layout/MapTypeC.h"
#include "dungeon/map/MapManager.h"
#include "engine/system/Error.h"
#include "masterdata/tables/dungeon/RoomData.h"
#include "masterdata/tables/dungeon/StageData.h"

namespace RogueLib::MAP::Generator {

void MapTypeC::RegisterRooms() {
  int roomNo = 0;
  for (const Slot& slot : slots_) {
    const Master::RoomData& row = slot.room->row;
    // One template can hold several rooms. Numbers run on across the slots: a first slot with two
    // rooms and a second with one give 1, 2 and 3. Each part gets the full counts and the event
    // command of its row.
    for (int part = 1; part <= slot.room->RoomCount(); ++part) {
      if (++roomNo > UINT8_MAX) throw engine::Error("Rooms are numbered up to 255");
      ROOM::DATA& room = rmm.roomDict[roomNo];
      room.eventCommand = row.EventCommand;
      rmm.roomLotsCountDict[roomNo] = {row.EnemyLotsCount, row.ItemLotsCount, row.TrapLotsCount};
      ForEachTile(slot.room->tmx, slot.rect.Origin(), [&](Tile tile, POINT place) {
        if (slot.room->RoomAt(place - slot.rect.Origin()) != part) return;
        RecordStart(tile, place);
        RecordMarks(tile, place, roomNo, true);
        // A wall without a room id belongs to no room. WriteMap later numbers the cells from this
        // list.
        if (tile.data.roomId != 0 || !tile.IsWall()) room.position.push_back(place);
      });
    }
  }
  rmm.maxRoomNo = roomNo;
}

void MapTypeC::WriteMap() {
  FillBase(rmm.stageData->PrimaryBaseName());
  const bool hasBackground = rmm.stageData->isMultiBaseName();
  for (const Slot& slot : slots_) {
    ForEachTile(slot.room->tmx, slot.rect.Origin(),
                [&](Tile tile, POINT place) { WriteRoomTile(tile, place, hasBackground); });
  }
  for (const auto& [roomNo, room] : rmm.roomDict) {
    for (const POINT& cell : room.position)
      rmm.mapArray[cell].roomNo = static_cast<uint8_t>(roomNo);
  }
  // Hallways come after the rooms because they cut their floor through the walls already written.
  // Both end points are doors.
  for (const HALLWAY& hallway : hallwayList) {
    const std::span<const CPOINT> corners = hallway.Points();
    rmm.mapArray[corners.front()].isDoorBit = rmm.mapArray[corners.back()].isDoorBit = 1;
    for (size_t i = 1; i < corners.size(); ++i) WriteSegment(corners[i - 1], corners[i]);
  }
  WriteMapchipId();
}

// Over a background, walls stand on the base map's chips, not on their own rock.
void MapTypeC::WriteRoomTile(Tile tile, POINT place, bool hasBackground) {
  // Undrawn tiles get the ground of a wall as well, but return below before a base chip is chosen.
  WriteGround(tile, place, !tile.IsDrawn() || tile.IsWall());
  WriteUpperChips(tile, place, true);
  if (!tile.IsDrawn()) return;

  const bool showsBase = hasBackground && tile.data.floortype == Tile::kWall &&
                         tile.data.mapchipBase == CONST::MAPCHIP_WALL_FLOOR;
  const int chip =
      showsBase ? keepBaseMapChipId[place] : rmm.baseGetMapChipNo(tile.data.mapchipBase);
  FLOOR& cell = rmm.mapArray[place];
  cell.baseMapChipId = chip;
  if (tile.IsDoor() && cell.IsGround()) cell.isDoorBit = 1;
}

void MapTypeC::WriteSegment(CPOINT from, CPOINT to) {
  const std::pair<CPOINT, CPOINT> ends = HALLWAY::SegmentEnds(from, to);
  // The margin comes first because it includes the segment's own cells, whose flag is set again
  // below. From (5, 8) to (9, 8) it covers (4, 7) to (10, 9). Only cells that are still NONE turn
  // into wall, so the floors of rooms and of other hallways stay open.
  ForEachCell(ends.first - CPOINT(1, 1), ends.second + CPOINT(1, 1), [this](POINT place) {
    mapTempArray[place].isMapChipFix = false;
    FLOOR& cell = rmm.mapArray[place];
    if (cell.floorBit == FLOOR::TYPE::NONE) cell.floorBit = FLOOR::TYPE::WALL;
  });
  ForEachCell(ends.first, ends.second, [this](POINT place) {
    mapTempArray[place].isMapChipFix = true;
    rmm.mapArray[place].floorBit = FLOOR::TYPE::FLOOR;
    rmm.mapArray[place].isWalkBit = 1;
    rmm.WriteGroundChips(place);
  });
}

}  // namespace RogueLib::MAP::Generator
