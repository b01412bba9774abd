/*
 * Turns an armament's template id into a sprite name and finds the atlas for it through
 * VornIconManager.
 */
#include "home/armaments/parts/ArmIconManager.h"

#include "engine/object/Registry.h"
#include "masterdata/formats/CompositeFormat.h"
#include "services/icons/VornIconManager.h"

ArmIconManager::SpriteInfo ArmIconManager::GetSpriteInfo(int32_t id) {
  // Id 7 gives "arm0007". Without an atlas the name is dropped as well.
  const std::string name = Composed("arm{0:D4}", id);
  engine::Atlas* atlas = GetAtlas(name);
  return atlas ? SpriteInfo{atlas, name} : SpriteInfo();
}

engine::Atlas* ArmIconManager::GetAtlas(std::string_view sprite_name) {
  return VornIconManager::GetAtlas(sprite_name);
}

void ArmIconManager::Register() {
  engine::Registry::Class<ArmIconManager, engine::Component>("ArmIconManager");
}
