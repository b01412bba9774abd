/*
 * Copies a forced start to startPoint and startPointList; without one the list is left alone.
 */
#include "dungeon/generation/spawn/PlayerCamera.h"

#include "dungeon/Run.h"

namespace RogueLib::MAP::Spawn {

void PlayerCamera::generate() {
  MapManager& map = run::Map();
  map.startPoint = {};
  if (map.startForcedPoint.IsZero()) return;
  map.startPoint = map.startForcedPoint;
  map.startPointList = {map.startPoint};
}

}  // namespace RogueLib::MAP::Spawn
