/*
 * Keeps track of the newest floor for Instance, empties a floor before it is built anew, and
 * answers simple questions about rooms and doors.
 */
#include "dungeon/map/MapManager.h"

#include <algorithm>

#include "engine/system/Clock.h"
#include "engine/system/Error.h"

namespace RogueLib {
namespace {

engine::Ref<MapManager> newestMap;

}  // namespace

MapManager::MapManager() { newestMap = this; }

bool MapManager::HasInstance() { return bool(newestMap); }

MapManager& MapManager::Instance() {
  if (!newestMap) throw engine::Error("There is no floor");
  return *newestMap;
}

// Clears what belongs to one floor, but leaves startPoint, the stage's rows and drawsAfterStep.
void MapManager::Reset() {
  for (MAP::FLOOR& cell : mapArray) cell.Reset();
  roomDict.clear();
  stageTurnCounter = 0;

  startForcedPoint = {};
  startPointList.clear();
  teleportPointList.clear();
  goalPointList.clear();
  spawnGoalRoom.clear();
  enemyPointDictList.clear();
  trapPointDictList.clear();
  itemPointDictList.clear();
  eventPointDictList.clear();
  roomLotsCountDict.clear();
  usedMapchipIndex.clear();
  exObjectList.clear();

  itemDict.clear();
  floorAvailableItems.clear();

  triggerEventList.clear();
  ClearDelayEvent();
  // The variables live in cells that were just reset, so their cached copy no longer holds.
  isCacheVariable = false;
  loggedFaults_.clear();
}

void MapManager::OnFrame() { OnUpdateDelayEvent(engine::Clock::DeltaTime()); }

const MAP::ROOM::DATA& MapManager::Room(int roomNo) const {
  // Shared by all misses, so that a reference can be returned.
  static const MAP::ROOM::DATA noRoom;
  const auto room = roomDict.find(roomNo);
  return room == roomDict.end() ? noRoom : room->second;
}

// Safe at the edges, since a cell off the grid reads as no door.
bool MapManager::IsNextToDoor(POINT p) const {
  return std::ranges::any_of(
      kSteps, [&](const Step& step) { return mapArray[p + step.offset].isDoorBit != 0; });
}

}  // namespace RogueLib
