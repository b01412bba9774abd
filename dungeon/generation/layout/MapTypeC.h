#pragma once

#include <map>
#include <optional>
#include <vector>

#include "dungeon/generation/layout/CCONNECTION.h"
#include "dungeon/generation/layout/CRECT.h"
#include "dungeon/generation/layout/HALLWAY.h"
#include "dungeon/generation/layout/RoomTemplate.h"

namespace RogueLib::MAP::Generator {

// Rooms joined by hallways. A random walk over a grid of 3 by 5 places links the rooms; each gets a
// template with doors for its links and a rectangle beside its parent's; hallways follow the walk,
// and some more close loops. What does not fit the floor is begun again.
//
// The stage's driver parameter: "roomCount", as "4" or "3-5"; "bossRoomGroupId" for one more room
// at the end of the walk; "extraHallway":0 for a floor without loops.
class MapTypeC final : public MapBase {
 public:
  using MapBase::MapBase;

  static constexpr int kMostRooms = 15;  // with the boss's

 private:
  using Rows = std::vector<const Master::RoomData*>;

  struct Slot : CCONNECTION {
    const RoomTemplate* room = nullptr;
    CRECT rect;
    bool isPlaced = false;
  };

  // What the driver parameter and its draws have settled for one attempt.
  struct Plan {
    int slotCount = 0;
    bool hasExtraHallways = true;
    const Master::RoomData* boss = nullptr;  // takes the last slot
    Side bossSide = kNorth;                  // of its parent
    std::vector<int32_t> fixedGroups;
    Rows randomPool;
  };

  void GenerateMap() override;
  bool CreateFloor();  // false: the rooms that were drawn do not go together

  // MapTypeC.cpp: which rooms, and where.
  Plan DrawPlan() const;
  void CountRestart();
  bool Walk(const Plan& plan);
  void LinkNeighbours(int slot);
  bool ChooseRooms(const Plan& plan);
  static const Master::RoomData* LotsRoom(Rows lotsList, const CCONNECTION::Links& links);
  void refFloorMapping(int slot, CRECT rect);
  CRECT PlaceBeside(const CRECT& parent, Side side, const RoomTemplate& room) const;
  CRECT Bounds() const;
  void Shift(CPOINT offset);

  // MapTypeCHallways.cpp. Those that return false have met a side without its door.
  void AddExtraLinks();
  void AddExtraLinksFrom(CPOINT place);
  int SlotAt(CPOINT place, int among) const;
  bool CreateTreeHallways();
  bool CreateExtraHallways();
  std::optional<CPOINT> DrawDoor(int slot, Side side);
  std::optional<HALLWAY> StraightHallway(int from, Side side, int to);
  bool refCreateHallwayEx1(int slot, Side side);
  bool refCreateHallwayEx2(int slot, Side side);
  void KeepByChance(const HALLWAY& hallway, Side fromSide, Side toSide, int percent);
  bool isHitHallwayAndWrite(const HALLWAY& hallway);
  bool AreJoined(int a, int b) const;
  bool HitsRoom(CPOINT p, CPOINT q) const;
  void Reroute(HALLWAY& hallway) const;

  // MapTypeCWriting.cpp
  void RegisterRooms();
  void WriteMap();
  void WriteRoomTile(Tile tile, POINT place, bool hasBackground);
  void WriteSegment(CPOINT from, CPOINT to);

  std::map<const Master::RoomData*, RoomTemplate> templates_;  // only looked up, never walked
  std::vector<Slot> slots_;
  std::vector<HALLWAY> hallwayList;
  CellGrid<uint8_t> floorMap;  // taken by a room or a hallway
  int restarts_ = 0;
  const RoomTemplate* lastDoorless_ = nullptr;
};

}  // namespace RogueLib::MAP::Generator
