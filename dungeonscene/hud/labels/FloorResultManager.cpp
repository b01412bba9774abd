#include "dungeonscene/hud/labels/FloorResultManager.h"

#include "engine/object/Registry.h"
#include "services/sound/SoundManager.h"

void FloorResultManager::PlaySE() { SoundManager::PlaySE("decide"); }

void FloorResultManager::Register() {
  using C = FloorResultManager;
  engine::Registry::Class<C, engine::Component>("FloorResultManager")
      .Field("labelResultEnemyText", &C::labelResultEnemyText)
      .Field("labelResultEnemyRankText", &C::labelResultEnemyRankText)
      .Field("labelResultEnemyBonusText", &C::labelResultEnemyBonusText)
      .Field("labelResultTimeText", &C::labelResultTimeText)
      .Field("labelResultTimeRankText", &C::labelResultTimeRankText)
      .Field("labelResultTimeBonusText", &C::labelResultTimeBonusText)
      .Operation<&C::SetResult>("SetResult")
      .Operation<&C::PlaySE>("PlaySE");
}
