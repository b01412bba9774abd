#include "dungeonscene/RegisterDungeonScene.h"

#include "dungeonscene/controller/GameManagerParam.h"

void RegisterDungeonScene() { GameManagerParam::Register(); }
