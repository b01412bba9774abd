/*
 * Gathers the registration of the input classes in one call, so that start-up code need not know
 * them one by one. Each class describes itself in its own static Register; a new one is added here
 * as well.
 */
#include "dungeonscene/input/RegisterInput.h"

#include "dungeonscene/input/ActionButtonManager.h"
#include "dungeonscene/input/ActiveSkillDialogManager.h"
#include "dungeonscene/input/AisleAutoMoveManager.h"
#include "dungeonscene/input/EffectSettingDialogManager.h"
#include "dungeonscene/input/FootOnButtonManager.h"
#include "dungeonscene/input/PlayConfigManager.h"
#include "dungeonscene/input/SelectControllerManager.h"
#include "dungeonscene/input/UIController.h"

void RegisterInput() {
  ActionButtonManager::Register();
  ActiveSkillDialogManager::Register();
  AisleAutoMoveManager::Register();
  EffectSettingDialogManager::Register();
  FootOnButtonManager::Register();
  PlayConfigManager::Register();
  SelectControllerManager::Register();
  UIController::Register();
}
