#include "dungeonscene/RegisterDungeonScene.h"

#include "dungeonscene/controller/GameManagerParam.h"
#include "dungeonscene/effects/RegisterEffects.h"
#include "dungeonscene/figures/RegisterFigures.h"
#include "dungeonscene/hud/RegisterHud.h"
#include "dungeonscene/map/RegisterMapDisplay.h"

void RegisterDungeonScene() {
  GameManagerParam::Register();
  RegisterMapDisplay();
  RegisterFigures();
  RegisterEffects();
  RegisterHud();
}
