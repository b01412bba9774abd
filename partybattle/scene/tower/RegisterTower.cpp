/*
 * Registers the tower's component classes with the engine in one call; a new component with its
 * own Register has to be added to this list.
 */
#include "partybattle/scene/tower/RegisterTower.h"

#include "partybattle/scene/tower/AssistGaugeManager.h"
#include "partybattle/scene/tower/OverKillManager.h"
#include "partybattle/scene/tower/SoloDuelIntermissionManager.h"
#include "partybattle/scene/tower/SoloDuelItemBoxManager.h"
#include "partybattle/scene/tower/SoloDuelTreasureManager.h"

void RegisterTower() {
  AssistGaugeManager::Register();
  OverKillManager::Register();
  SoloDuelIntermissionManager::Register();
  SoloDuelItemBoxManager::Register();
  SoloDuelTreasureManager::Register();
}
