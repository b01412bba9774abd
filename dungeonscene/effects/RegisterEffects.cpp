/*
 * Makes the effect components known to the engine's registry, with one call for each class or
 * group of classes. A new component needs its call here or within one of the groups.
 */
#include "dungeonscene/effects/RegisterEffects.h"

#include "dungeonscene/effects/EffectAutoMoveManager.h"
#include "dungeonscene/effects/EffectPlayerManager.h"
#include "dungeonscene/effects/FlashScreen.h"
#include "dungeonscene/effects/FullscreenEffectManager.h"
#include "dungeonscene/effects/GameEffectCreator.h"
#include "dungeonscene/effects/ShakePanel.h"
#include "dungeonscene/effects/parts/EffectAttackManager.h"
#include "dungeonscene/effects/parts/EffectManager.h"
#include "dungeonscene/effects/parts/Projectiles.h"
#include "dungeonscene/effects/parts/TimedEffects.h"

void RegisterEffects() {
  GameEffectCreator::Register();
  EffectAutoMoveManager::Register();
  FlashScreen::Register();
  ShakePanel::Register();
  FullscreenEffectManager::Register();
  EffectPlayerManager::Register();
  EffectAttackManager::Register();
  EffectManager::Register();
  // Also registers the classes derived from it: arrow, thrown item, fire ball, magic ball and fire
  // breath.
  DirectedEffect::Register();
  RegisterTimedEffects();
}
