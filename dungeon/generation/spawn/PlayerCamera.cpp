#include "dungeon/generation/spawn/PlayerCamera.h"

#include "dungeon/map/MapManager.h"

namespace RogueLib::MAP::Spawn {

void PlayerCamera::generate() {
  MapManager& map = MapManager::Instance();
  map.startPoint = {};
  if (map.startForcedPoint.IsZero()) return;
  map.startPoint = map.startForcedPoint;
  map.startPointList = {map.startPoint};
}

}  // namespace RogueLib::MAP::Spawn
