/*
 * Offers layouts a sound to play and an operation that takes a floor's figures and changes
 * nothing, so that both can be bound by name.
 */
#include "dungeonscene/hud/labels/FloorResultManager.h"

#include "engine/object/Registry.h"
#include "services/sound/SoundManager.h"

void FloorResultManager::PlaySE() { SoundManager::PlaySE("decide"); }

void FloorResultManager::Register() {
  using C = FloorResultManager;
  engine::Registry::Class<C, engine::Component>("FloorResultManager")
      .Fields<&C::labelResultEnemyText, &C::labelResultEnemyRankText, &C::labelResultEnemyBonusText,
              &C::labelResultTimeText, &C::labelResultTimeRankText, &C::labelResultTimeBonusText>()
      .Operations<&C::SetResult, &C::PlaySE>();
}
