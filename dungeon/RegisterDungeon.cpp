/*
 * Calls the static Register of one dungeon class after another and keeps no state of its own.
 */
#include "dungeon/RegisterDungeon.h"

#include "dungeon/core/characters/CharacterData.h"
#include "dungeon/core/commands/CommandHelper.h"
#include "dungeon/core/damage/Calculation.h"
#include "dungeon/core/grid/DIRECTIONExtension.h"
#include "dungeon/core/grid/DirectionHelper.h"
#include "dungeon/core/grid/MapConst.h"
#include "dungeon/core/grid/RECT.h"
#include "dungeon/core/input/InputManager.h"
#include "dungeon/core/items/FloorItem.h"
#include "dungeon/core/items/PlayerBag.h"
#include "dungeon/core/run/RogueDataManager.h"
#include "dungeon/core/run/RogueEngine.h"
#include "dungeon/enemy/EnemyManager.h"
#include "dungeon/map/MapManager.h"
#include "dungeon/player/PlayerManager.h"
#include "dungeon/save/LoadSaveManager.h"
#include "dungeon/specials/SpecialUtil.h"
#include "dungeon/specials/items/SpecialItem.h"

// A class's Register does nothing until it is called, so a new dungeon class that scripts should
// reach needs its line here as well as its own Register. The using directive stays inside the
// function, which lets nested names such as MAP::CONST be written short without spilling RogueLib
// into the rest of the file.
void RegisterDungeon() {
  using namespace RogueLib;
  DIRECTIONExtension::Register();
  DirectionHelper::Register();
  POINT::Register();
  RECT::Register();
  MAP::CONST::Register();
  COMMAND::Helper::Register();
  Calculation::Register();
  RogueDataManager::Register();
  CharacterData::Register();
  ItemData::Register();
  MAP::ITEM::DATA::Register();
  PLAYER::BAG::Register();
  InputManager::Register();
  PlayerManager::Register();
  RogueEngine::Register();
  PathFinder::Register();
  MapManager::Register();
  EnemyManager::Register();
  LoadSaveManager::Register();
  Special::Register();
  SpecialScope::Register();
  SpecialUtil::Register();
  SpecialItem::Register();
}
