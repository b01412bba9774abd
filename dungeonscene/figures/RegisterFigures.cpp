/*
 * Registers the figure components in one go by calling the static Register of each in turn.
 * Whoever adds a component to this group must include its header and add its call here, or this
 * function will not register it.
 */
#include "dungeonscene/figures/RegisterFigures.h"

#include "dungeonscene/figures/BOSSPanel.h"
#include "dungeonscene/figures/CelanimCameraAdjust.h"
#include "dungeonscene/figures/DebugOverlays.h"
#include "dungeonscene/figures/EnemyManager.h"
#include "dungeonscene/figures/HPGaugeController.h"
#include "dungeonscene/figures/PVPTeamIconManager.h"
#include "dungeonscene/figures/PanelAnimeManager.h"
#include "dungeonscene/figures/PlayerDispManager.h"

void RegisterFigures() {
  EnemyManager::Register();
  PlayerDispManager::Register();
  PlayerDebugPrefab::Register();
  EnemyDebugPrefab::Register();
  PVPTeamIconManager::Register();
  BOSSPanel::Register();
  HPGaugeController::Register();
  PanelAnimeManager::Register();
  CelanimCameraAdjust::Register();
}
