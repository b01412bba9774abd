/*
 * Makes the components of the HUD known to the engine's registry by calling the static Register of
 * one class after the other. Each class describes itself there, with its name and whichever
 * fields, properties and operations it offers, so this list needs to know nothing but the classes.
 */
#include "dungeonscene/hud/RegisterHud.h"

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

// A new HUD component needs its header above and a call in here; its own Register has no effect
// until something calls it.
void RegisterHud() {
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

  // From here on the classes come from the indicators folder.
  CheckClearDungeon::Register();
  CheckUIController::Register();
  DuelPotionDispManager::Register();
  EventCheckButton::Register();
  TouchBloon::Register();
  TowerKeyDispManager::Register();

  // These come from the labels folder, in the order of their headers.
  DispNumber::Register();
  FloorResultManager::Register();
  FloorStartController::Register();
  FloorStartDisp::Register();
  progressNumber::Register();
}
