/*
 * Calls the registration function of the map's sprite grid, its managers and windows, and its
 * backgrounds, so that a single call makes them known.
 */
#include "dungeonscene/map/RegisterMapDisplay.h"

#include "dungeonscene/map/GuideGridManager.h"
#include "dungeonscene/map/MapChipDebugPrefab.h"
#include "dungeonscene/map/MapChipManager.h"
#include "dungeonscene/map/MapChipsIconManager.h"
#include "dungeonscene/map/MapDarkManager.h"
#include "dungeonscene/map/MapFloorManager.h"
#include "dungeonscene/map/MiniMapWindowChip.h"
#include "dungeonscene/map/SkillScopeGridManager.h"
#include "dungeonscene/map/backgrounds/MapBGManager.h"
#include "dungeonscene/map/backgrounds/MapBGObjects.h"

void RegisterMapDisplay() {
  QwidMapUISprite::Register();
  MapChipManager::Register();
  MapDarkManager::Register();
  MapFloorManager::Register();
  MapChipsIconManager::Register();
  MapChipDebugPrefab::Register();
  MiniMapManager::Register();
  MiniMapWindowChip::Register();
  GuideGridManager::Register();
  SkillScopeGridManager::Register();
  MapBGManager::Register();
  // A free function, since the parameter records have no Register of their own;
  // MapBGObjectBase::Register below likewise enters its subclasses along with itself.
  RegisterMapBGObjectParams();
  MapBGObjectBase::Register();
}
