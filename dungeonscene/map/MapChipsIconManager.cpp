#include "dungeonscene/map/MapChipsIconManager.h"

#include "engine/object/Registry.h"
#include "services/icons/VornIconManager.h"

engine::Atlas* MapChipsIconManager::GetAtlas(std::string_view spriteName) {
  return VornIconManager::GetAtlas(spriteName);
}

bool MapChipsIconManager::Show(engine::Sprite& sprite, const std::string& spriteName) {
  engine::Atlas* atlas = GetAtlas(spriteName);
  if (!atlas) return false;
  sprite.SetAtlas(atlas);
  sprite.SetSpriteName(spriteName);
  sprite.MakePixelPerfect();
  return true;
}

void MapChipsIconManager::Register() {
  engine::Registry::Class<MapChipsIconManager, engine::Component>("MapChipsIconManager")
      .Operations<&MapChipsIconManager::GetAtlas>();
}
