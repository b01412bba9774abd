/*
 * Gathers the registrations of the dungeon scene's parts in one call, so that a program has a
 * single place to make them all known before it uses the scene.
 */
#include "dungeonscene/RegisterDungeonScene.h"

#include "dungeonscene/bag/RegisterBag.h"
#include "dungeonscene/controller/DungeonLaterScenes.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/controller/GameManagerParam.h"
#include "dungeonscene/controller/scripts/DungeonServices.h"
#include "dungeonscene/effects/RegisterEffects.h"
#include "dungeonscene/figures/RegisterFigures.h"
#include "dungeonscene/hud/RegisterHud.h"
#include "dungeonscene/input/RegisterInput.h"
#include "dungeonscene/map/RegisterMapDisplay.h"
#include "dungeonscene/result/RegisterResult.h"
#include "foundation/ports/Port.h"

void RegisterDungeonScene() {
  GameManagerParam::Register();
  GameManager::Register();
  RegisterDungeonServices();
  // Binds the port to its implementation here, so code that knows only LaterScenes needs no
  // include of the controller.
  Port<LaterScenes>::OpenForGood<DungeonLaterScenes>();
  RegisterMapDisplay();
  RegisterFigures();
  RegisterEffects();
  RegisterHud();
  RegisterInput();
  RegisterBag();
  RegisterResult();
}
