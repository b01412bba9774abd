#include "dungeonscene/hud/RegisterHud.h"

#include "dungeonscene/bag/ButtonItemMenuClose.h"
#include "dungeonscene/bag/ItemDialogManager.h"
#include "dungeonscene/bag/ItemMenuManager.h"
#include "dungeonscene/bag/ItemPosTracer.h"
#include "dungeonscene/bag/ItemSpriteManager.h"
#include "dungeonscene/bag/box/ItemBoxItemManager.h"
#include "dungeonscene/bag/box/ItemBoxManager.h"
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
#include "dungeonscene/hud/RuzududVornChangeManager.h"
#include "dungeonscene/hud/StatusIconManager.h"
#include "dungeonscene/hud/StatusManager.h"
#include "dungeonscene/hud/VornMedalManager.h"
#include "dungeonscene/hud/VornMedalSprite.h"
#include "dungeonscene/hud/indicators/CheckClearDungeon.h"
#include "dungeonscene/hud/indicators/CheckUIController.h"
#include "dungeonscene/hud/indicators/DuelPotionDispManager.h"
#include "dungeonscene/hud/indicators/EventCheckButton.h"
#include "dungeonscene/hud/indicators/TouchBloon.h"
#include "dungeonscene/hud/indicators/TowerKeyDispManager.h"
#include "dungeonscene/hud/labels/DispNumber.h"
#include "dungeonscene/hud/labels/FloorResultManager.h"
#include "dungeonscene/hud/labels/FloorStartController.h"
#include "dungeonscene/hud/labels/FloorStartDisp.h"
#include "dungeonscene/hud/labels/progressNumber.h"
#include "dungeonscene/input/ActionButtonManager.h"
#include "dungeonscene/input/ActiveSkillDialogManager.h"
#include "dungeonscene/input/AisleAutoMoveManager.h"
#include "dungeonscene/input/EffectSettingDialogManager.h"
#include "dungeonscene/input/FootOnButtonManager.h"
#include "dungeonscene/input/PlayConfigManager.h"
#include "dungeonscene/input/SelectControllerManager.h"
#include "dungeonscene/input/UIController.h"
#include "dungeonscene/result/ResultManager.h"
#include "dungeonscene/result/VornGetResultManager.h"
#include "dungeonscene/result/panels/GetStackItemManager.h"
#include "dungeonscene/result/panels/LevelUpDialog.h"
#include "dungeonscene/result/panels/MissionClearManager.h"
#include "dungeonscene/result/panels/ResultExItemListManager.h"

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
  RuzududVornChangeManager::Register();
  StatusIconManager::Register();
  StatusManager::Register();
  VornMedalManager::Register();
  VornMedalSprite::Register();

  CheckClearDungeon::Register();
  CheckUIController::Register();
  DuelPotionDispManager::Register();
  EventCheckButton::Register();
  TouchBloon::Register();
  TowerKeyDispManager::Register();

  DispNumber::Register();
  FloorResultManager::Register();
  FloorStartController::Register();
  FloorStartDisp::Register();
  progressNumber::Register();

  ButtonItemMenuClose::Register();
  ItemDialogManager::Register();
  ItemMenuManager::Register();
  ItemPosTracer::Register();
  ItemSpriteManager::Register();

  ItemBoxItemManager::Register();
  ItemBoxManager::Register();

  ExItemListManager::Register();
  FindsList::Register();
  ItemButton::Register();
  ItemListManager::Register();
  VaseItemListManager::Register();
  VornListManager::Register();
  WarehouseButton::Register();
  WarehouseButtonManager::Register();

  ResultManager::Register();
  VornGetResultManager::Register();

  GetStackItemManager::Register();
  LevelUpDialog::Register();
  MissionClearManager::Register();
  ResultExItemListManager::Register();
}
