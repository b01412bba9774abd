/*
 * Switches the glow of an item's figure on the floor.
 */
#include "dungeonscene/bag/ItemSpriteManager.h"

#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"

void ItemSpriteManager::SetEffect(int effect) {
  // Other values leave the glow as it is, and a figure without one is accepted.
  if (effect_a && (effect == 0 || effect == 1)) effect_a->SetActive(effect == 1);
}

void ItemSpriteManager::Register() {
  using C = ItemSpriteManager;
  engine::Registry::Class<C, engine::Component>("ItemSpriteManager")
      .Fields<&C::effect_a, &C::x, &C::y>()
      .Operations<&C::SetEffect>();
}
