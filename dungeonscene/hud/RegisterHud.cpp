#include "dungeonscene/hud/RegisterHud.h"

#include "dungeonscene/bag/ItemMenuManager.h"
#include "dungeonscene/bag/ItemSpriteManager.h"
#include "dungeonscene/bag/lists/ExItemListManager.h"
#include "dungeonscene/bag/lists/FindsList.h"
#include "dungeonscene/bag/lists/ItemButton.h"
#include "dungeonscene/bag/lists/ItemListManager.h"
#include "dungeonscene/bag/lists/VaseItemListManager.h"
#include "dungeonscene/bag/lists/VornListManager.h"
#include "dungeonscene/bag/lists/WarehouseButton.h"
#include "dungeonscene/bag/lists/WarehouseButtonManager.h"
#include "dungeonscene/hud/BraveChainGuage.h"
#include "dungeonscene/hud/DialogGameOver.h"
#include "dungeonscene/hud/KillBonusManager.h"
#include "dungeonscene/hud/MessageLogWindow.h"
#include "dungeonscene/hud/MessageWindow.h"
#include "dungeonscene/hud/RestTurnGearManager.h"
#include "dungeonscene/hud/StatusIconManager.h"
#include "dungeonscene/hud/StatusManager.h"
#include "dungeonscene/hud/VornMedalManager.h"
#include "dungeonscene/hud/VornMedalSprite.h"
#include "dungeonscene/hud/labels/DispNumber.h"
#include "dungeonscene/hud/labels/FloorStartController.h"
#include "dungeonscene/input/ActionButtonManager.h"
#include "dungeonscene/input/ActiveSkillDialogManager.h"
#include "dungeonscene/input/AisleAutoMoveManager.h"
#include "dungeonscene/input/EffectSettingDialogManager.h"
#include "dungeonscene/input/FootOnButtonManager.h"
#include "dungeonscene/input/PlayConfigManager.h"
#include "dungeonscene/input/SelectControllerManager.h"
#include "dungeonscene/input/UIController.h"

void RegisterHud() {
  ActionButtonManager::Register();
  ActiveSkillDialogManager::Register();
  AisleAutoMoveManager::Register();
  EffectSettingDialogManager::Register();
  FootOnButtonManager::Register();
  PlayConfigManager::Register();
  SelectControllerManager::Register();
  UIController::Register();

  BraveChainGuage::Register();
  DialogGameOver::Register();
  KillBonusManager::Register();
  MessageLogWindow::Register();
  MessageWindow::Register();
  RestTurnGearManager::Register();
  StatusIconManager::Register();
  StatusManager::Register();
  VornMedalManager::Register();
  VornMedalSprite::Register();

  DispNumber::Register();
  FloorStartController::Register();

  ItemMenuManager::Register();
  ItemSpriteManager::Register();

  ExItemListManager::Register();
  FindsList::Register();
  ItemButton::Register();
  ItemListManager::Register();
  VaseItemListManager::Register();
  VornListManager::Register();
  WarehouseButton::Register();
  WarehouseButtonManager::Register();
}
