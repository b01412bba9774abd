#pragma once

// Generators lay out a floor from a stage's row and the run's generator: ground, rooms, doors,
// chips and the points on which the spawners (../spawn) then put goals, the player, enemies and the
// rest. MapTypeA fills a floor that somebody has drawn, MapTypeC joins rooms by hallways.
//
// A seed must give the same floor for years. So every draw counts, also one whose result is thrown
// away, and whatever looks biased here stays as it is.

#include <cstdint>
#include <string>
#include <vector>

#include "dungeon/map/CellGrid.h"
#include "masterdata/formats/TmxData.h"

namespace Master {
class RoomData;
}
namespace RogueLib {
class MapManager;
}

namespace RogueLib::MAP::Generator {

// A cell of a room map, as the generators read it.
struct Tile {
  const TmxData::MapChipData& data;

  enum Ground : uint8_t {
    kWall = 1,
    kWater = 2,
    kPillar = 3,
    kNoSlant = 4,
    kShutDoor = 5,
    kRock = 6
  };
  static constexpr int kForcedStart = 2;

  bool IsDrawn() const { return data.mapchipBase != 0; }
  bool IsWall() const { return data.floortype == kWall || data.floortype == kPillar; }
  bool IsRoomArea() const { return (data.attribute & 1) != 0; }
  bool IsDoor() const { return data.attribute >= 16; }
  bool IsDoorTo(int side) const {
    return data.floortype != 0 && (data.attribute & (16 << side)) != 0;
  }
  int StartMark() const { return data.startgoal & 15; }
  int GoalType() const { return data.startgoal >> 4; }
};

// Calls `visit(tile, cell)` for a room map whose north-west corner lies on `origin`, row by row.
template <class Visit>
void ForEachTile(const TmxData& tmx, POINT origin, Visit visit) {
  auto data = tmx.mapChipDataList.begin();
  ForEachCell(origin, origin + POINT(tmx.width - 1, tmx.height - 1),
              [&](POINT cell) { visit(Tile{*data++}, cell); });
}

// What a generator notes about a cell while it works.
struct MapChipData {
  enum House : uint8_t { kNone, kMonsters, kBoss };

  bool isMapChipFix = false;  // its chips are settled
  bool isObstacles = false;
  bool isSlantProtection = false;
  House monsterHouse = kNone;
  int goalNo = 0;  // these two are free for a generator's own use
  int doorNo = 0;
};

class MapBase {
 public:
  explicit MapBase(MapManager& map) : rmm(map) {}
  virtual ~MapBase() = default;

  // One attempt, on a floor that has been reset. Throws engine::Error for a stage that gives none.
  void Generate();
  void CopyTempData();  // once an attempt is accepted

  static const TmxData& RoomMap(const std::string& name);  // throws when there is none

 protected:
  virtual void GenerateMap() = 0;

  // Group by group, each in the order of the table.
  static std::vector<const Master::RoomData*> RoomsOfGroups(const std::vector<int32_t>& groupIds);

  void FillBase(const std::string& baseName);  // the first step on the cells
  void WriteMapchipId();                       // the last one

  // Steps for one tile.
  void WriteGround(Tile tile, POINT cell, bool isWall);
  void WriteUpperChips(Tile tile, POINT cell, bool withBack);
  void RecordStart(Tile tile, POINT cell);
  void RecordMarks(Tile tile, POINT cell, int roomNo, bool mayHouseBoss);

  MapManager& rmm;
  CellGrid<MapChipData> mapTempArray;
  CellGrid<int> keepBaseMapChipId;  // the chips of the base map

 private:
  void baseWriteMapchipId(POINT cell);
  void WriteOutlines();
};

}  // namespace RogueLib::MAP::Generator
