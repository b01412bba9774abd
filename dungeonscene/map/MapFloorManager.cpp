#include "dungeonscene/map/MapFloorManager.h"

#include "engine/object/Registry.h"

void MapFloorManager::SetDarkFilter(bool valid) {
  isValid = valid;
  spriteDarkFilter->SetAlpha(valid ? 0.5f : 0);
}

void MapFloorManager::Register() {
  engine::Registry::Class<MapFloorManager, engine::Component>("MapFloorManager")
      .Field("spriteDarkFilter", &MapFloorManager::spriteDarkFilter)
      .Operation<&MapFloorManager::SetDarkFilter>("SetDarkFilter")
      .Operation<&MapFloorManager::IsDark>("IsDark");
}
