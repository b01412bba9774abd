#include "dungeonscene/RegisterDungeonScene.h"

#include "dungeonscene/controller/GameManagerParam.h"
#include "dungeonscene/hud/RegisterHud.h"

void RegisterDungeonScene() {
  GameManagerParam::Register();
  RegisterHud();
}
