/*
 * Hands lookups by sprite name on to VornIconManager and registers that lookup, so that it can be
 * called through the registry.
 */
#include "dungeonscene/map/MapChipsIconManager.h"

#include "engine/object/Registry.h"
#include "services/icons/VornIconManager.h"

engine::Atlas* MapChipsIconManager::GetAtlas(std::string_view spriteName) {
  return VornIconManager::GetAtlas(spriteName);
}

void MapChipsIconManager::Register() {
  engine::Registry::Class<MapChipsIconManager, engine::Component>("MapChipsIconManager")
      .Operations<&MapChipsIconManager::GetAtlas>();
}
