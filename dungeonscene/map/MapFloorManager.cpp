/*
 * Sets the filter's opacity to one half or to nothing, and remembers the choice so that IsDark can
 * report it.
 */
#include "dungeonscene/map/MapFloorManager.h"

#include "engine/object/Registry.h"

void MapFloorManager::SetDarkFilter(bool valid) {
  isValid = valid;
  spriteDarkFilter->SetAlpha(valid ? 0.5f : 0);
}

void MapFloorManager::Register() {
  engine::Registry::Class<MapFloorManager, engine::Component>("MapFloorManager")
      .Fields<&MapFloorManager::spriteDarkFilter>()
      .Operations<&MapFloorManager::SetDarkFilter, &MapFloorManager::IsDark>();
}
