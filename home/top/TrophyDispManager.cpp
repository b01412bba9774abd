/*
 * Switches the sprite's object off at the start and registers the sprite as a field.
 */
#include "home/top/TrophyDispManager.h"

#include "engine/object/Registry.h"

void TrophyDispManager::OnStart() { spriteRuzUdud->Owner().SetActive(false); }

void TrophyDispManager::Register() {
  engine::Registry::Class<TrophyDispManager, engine::Component>("TrophyDispManager")
      .Fields<&TrophyDispManager::spriteRuzUdud>();
}
