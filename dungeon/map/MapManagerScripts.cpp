// What scripts see of the floor. Cells and rooms reach them as copies: the tables move.

#include "dungeon/enemy/EnemyClass.h"
#include "dungeon/map/MapManager.h"
#include "engine/object/Registry.h"
#include "foundation/json/JsonValue.h"
#include "masterdata/tables/dungeon/DungeonData.h"
#include "masterdata/tables/dungeon/Item.h"
#include "masterdata/tables/dungeon/StageData.h"

namespace RogueLib {
namespace {

using engine::Registry;
using engine::Taking;
using Map = MapManager;

// Builds the script bindings of the floor cell, the scenery object and the map itself.
// MapManager::Register is the entry: it registers the two small classes, then opens one builder
// for the map and hands it by reference to helpers that each add a group of members. Wrappers
// stand in where a bare member pointer will not do: to copy a table out, to accept a receiver for
// a static function, or to hide an argument. CopyOf and the step functions look up Map::Instance()
// when called, not when registered.
void RegisterCell() {
  using Cell = MAP::FLOOR;
  Registry::Class<Cell>("RogueLib.MAP.FLOOR")
      .ForScripts()
      .Fields<&Cell::baseMapChipId, &Cell::backMapChipId, &Cell::backFrontMapChipId,
              &Cell::frontMapChipId, &Cell::roomNo, &Cell::enemyNo, &Cell::itemNo,
              &Cell::trapExcelId, &Cell::floorBit, &Cell::elementPositiveBit,
              &Cell::elementNegativeBit, &Cell::walkMoveBit, &Cell::flyMoveBit,
              &Cell::directAttackBit, &Cell::rangeAttackBit, &Cell::isDoorBit, &Cell::isWalkBit,
              &Cell::isTeleportBit, &Cell::isMonsterHouseBit, &Cell::isBossHouseBit,
              &Cell::isViewTrapBit, &Cell::isHazeBit, &Cell::isFogBit, &Cell::isMistBit,
              &Cell::isWalkmapBit, &Cell::isViewmapBit, &Cell::isMinimapBit, &Cell::isPlusTurnBit,
              &Cell::isObstacles, &Cell::isSlantProtection, &Cell::eventCommand, &Cell::goalCommand,
              &Cell::damageCommand, &Cell::enemyDirection>()
      .Operations<&Cell::Reset>();
}

void RegisterScenery() {
  using Object = Map::EXOBJECT;
  Registry::Class<Object>("RogueLib.MapManager+EXOBJECT")
      .ForScripts()
      .Fields<&Object::id, &Object::x, &Object::y, &Object::adjx, &Object::adjy, &Object::json,
              &Object::genType, &Object::luaName, &Object::objName, &Object::name>();
}

// Asks HasInstance before Instance, so a script that looks for the map when there is none gets
// null. The properties made with CopyOf make no such test and need a living map.
Map* MapOrNone() { return Map::HasInstance() ? &Map::Instance() : nullptr; }

// A field for reading only.
template <auto member>
auto CopyOf() {
  // The return type auto drops the reference, so each read copies the member. A script that adds
  // to the teleportPointList it got changes its own copy. Of stageData, which is used as a
  // pointer, only the pointer is copied.
  return Map::Instance().*member;
}

// Scripts call these on the map, as all others: map:StepWalkable().
template <auto function, class... Arguments>
auto OnMap(const Map*, Arguments... arguments) {
  // The receiver is accepted and dropped, as the function behind it is static. Argument types are
  // spelled out at registration, since nothing is there to deduce them from:
  // OnMap<&Map::GetStageCount, int> takes a map and one int.
  return function(arguments...);
}

// The template argument picks the step test at compile time, so one body serves all the Step
// registrations in RegisterMoves.
template <auto makeStep>
Map::Stepable StepFunction(const Map*) {
  // Nothing is captured: the map is looked up and the test made anew on each call. A script may
  // keep the function without keeping the map, but a map must exist whenever it is called.
  return [](POINT from, POINT to) { return (Map::Instance().*makeStep)()(from, to); };
}

// Returned by value, so a script's list is not affected when the room's own list changes. Doors
// are part of it.
std::vector<POINT> CellsOfRoom(const Map& map, int roomNo) { return map.Room(roomNo).position; }

// Gives scripts four arguments where the map's own function takes five. The fifth is a local flag
// whose value is dropped after the call.
void RunEventCommand(Map& map, int x, int y, std::string command, bool isPlayerMoved) {
  bool isBossHouse = false;
  map.executeEventCommand(x, y, std::move(command), isPlayerMoved, isBossHouse);
}

// What goes through CopyOf cannot be written back. nextStageId is registered as a field instead,
// beside SetNextStageId, which also logs the change.
void RegisterStage(engine::ClassBuilder<Map>& map) {
  // StageData and stageData, like DungeonData and dungeonData, are two spellings for one member,
  // so scripts may use either.
  map.Property<&MapOrNone>("Instance")
      .Property<&CopyOf<&Map::stageData>>("StageData")
      .Property<&CopyOf<&Map::stageData>>("stageData")
      .Property<&CopyOf<&Map::dungeonData>>("DungeonData")
      .Property<&CopyOf<&Map::dungeonData>>("dungeonData")
      .Property<&CopyOf<&Map::isStageLoaded>>("StageLoaded")
      .Property<&CopyOf<&Map::loadedStageId>>("LoadedStageId")
      .Property<&CopyOf<&Map::startPoint>>("PlayerStartPosition")
      .Property<&CopyOf<&Map::maxRoomNo>>("maxRoomNo")
      .Property<&CopyOf<&Map::stageTurnCounter>>("stageTurnCounter")
      .Property<&CopyOf<&Map::teleportPointList>>("teleportPointList")
      .Property<&CopyOf<&Map::goalPointList>>("goalPointList")
      .Property<&CopyOf<&Map::floorAvailableItems>>("floorAvailableItems")
      .Property<&CopyOf<&Map::exObjectList>>("exObjectList")
      .Field("NextStageId", &Map::nextStageId)
      .Operations<&Map::SetNextStageId, &Map::getWakeSoundName>()
      .Operation<&OnMap<&Map::GetFirstStageId, int>>("GetFirstStageId")
      .Operation<&OnMap<&Map::GetNextDungeonId, int>>("GetNextDungeonId")
      .Operation<&OnMap<&Map::GetStageCount, int>>("GetStageCount");
}

void RegisterCells(engine::ClassBuilder<Map>& map) {
  // The bare pointer to an overloaded function is ambiguous, so Taking picks one by its parameter
  // list. IsInRoom is registered twice under one name, for two ints and for a POINT. A further
  // overload would need its own line.
  map.Operations<&Map::GetMapArray, &Map::SetMapArray>()
      .Operation<&CellsOfRoom>("GetRoomCells")
      .Operation<Taking<int, int>(&Map::IsInRoom)>("IsInRoom")
      .Operation<Taking<POINT>(&Map::IsInRoom)>("IsInRoom")
      .Operations<&Map::WriteMoveData, &Map::WriteMoveDataEx>()
      .Operation<Taking<POINT, WALKFLY>(&Map::GetMapMoveBit)>("GetMapMoveBit")
      .Operation<Taking<const EnemyClass&>(&Map::GetMapMoveBit)>("GetMapMoveBit")
      .Operation<Taking<POINT, WALKFLY>(&Map::GetMapAttackBit)>("GetMapAttackBit")
      .Operation<Taking<const EnemyClass&>(&Map::GetMapAttackBit)>("GetMapAttackBit")
      .Operation<Taking<POINT>(&Map::FloorIsAnywhere)>("FloorIsAnywhere")
      .Operation<Taking<POINT>(&Map::FloorIsOnewayable)>("FloorIsOnewayable")
      .Operation<Taking<POINT>(&Map::FloorIsWalkable)>("FloorIsWalkable")
      .Operation<Taking<POINT>(&Map::FloorIsFlyable)>("FloorIsFlyable")
      .Operation<Taking<POINT>(&Map::FloorIsWalkableNow)>("FloorIsWalkableNow")
      .Operation<Taking<POINT>(&Map::FloorIsFlyableNow)>("FloorIsFlyableNow")
      .Operation<Taking<POINT>(&Map::FloorIsTeleportable)>("FloorIsTeleportable")
      .Operation<Taking<POINT>(&Map::FloorIsAisle)>("FloorIsAisle")
      .Operation<Taking<POINT>(&Map::FloorIsRoom)>("FloorIsRoom")
      .Operations<&Map::RemoveWall, &Map::RemoveRockWall, &Map::RemoveWall8, &Map::UpdatePlayer,
                  &Map::SetDrawMapMode, &Map::findTrap, &Map::SetPitfall>();
}

void RegisterMoves(engine::ClassBuilder<Map>& map) {
  map.Operations<&Map::GetPathFinder>()
      .Operation<&StepFunction<&Map::StepOnewayable>>("StepOnewayable")
      .Operation<&StepFunction<&Map::StepWalkable>>("StepWalkable")
      .Operation<&StepFunction<&Map::StepWalkableNow>>("StepWalkableNow")
      .Operation<&StepFunction<&Map::StepFlyable>>("StepFlyable")
      .Operation<&StepFunction<&Map::StepFlyableNow>>("StepFlyableNow")
      .Operation<&StepFunction<&Map::StepThrowable>>("StepThrowable")
      .Operation<&StepFunction<&Map::StepThrowableNow>>("StepThrowableNow")
      .Operations<&Map::isMovablePlayer>()
      .Operation<Taking<WALKFLY, int, int>(&Map::IsMovableEnemy)>("IsMovableEnemy")
      .Operation<Taking<const EnemyClass&, POINT>(&Map::IsMovableEnemy)>("IsMovableEnemy")
      .Operations<&Map::GetCharacterAt, &Map::MoveEnemy, &Map::calcStraightPosition,
                  &Map::randPositionInRoomNo, &Map::getPlayerTeleportPosition>();
}

void RegisterFloorItems(engine::ClassBuilder<Map>& map) {
  // Scripts get a copy of the item table. Taking an entry out of it leaves the floor as it was;
  // changes go through operations such as dropItem and RemoveItem.
  map.Property<&CopyOf<&Map::itemDict>>("itemDict")
      .Operations<&Map::FindNewItemNoForFloor, &Map::dropItem, &Map::getItemData, &Map::FindItem,
                  &Map::clearItem, &Map::RemoveItemMap>()
      .Operation<Taking<const Map::Item&>(&Map::RemoveItem)>("RemoveItem")
      .Operations<&Map::IsItemPutDownReady, &Map::DropPosition, &Map::IsItemGold>();
}

void RegisterEvents(engine::ClassBuilder<Map>& map) {
  // SetEventCommandVariable is registered in its int form and its text form, the same two that
  // EventCommands::SetValue chooses between.
  map.Operations<&Map::IsGoalCommand>()
      .Operation<&RunEventCommand>("executeEventCommand")
      .Operations<&Map::AddDelayEvent>()
      .Property<&Map::ExecDelayEvent>("ExecDelayEvent")
      .Operation<Taking<std::string_view, int>(&Map::SetEventCommandVariable)>(
          "SetEventCommandVariable")
      .Operation<Taking<std::string_view, std::string_view>(&Map::SetEventCommandVariable)>(
          "SetEventCommandVariable")
      .Operations<&Map::IsEventCommandVariable, &Map::GetEventCommandVariable,
                  &Map::GetEventCommandVariableString, &Map::SetEventCommandVariableColor,
                  &Map::SetEventCommandVariableVector2, &Map::EventCommandSetValue>()
      .Operation<&OnMap<&Map::CommandExecuteBoolean, std::string_view>>("CommandExecuteBoolean")
      .Operation<&OnMap<&Map::CommandExecuteCalc, std::string_view>>("CommandExecuteCalc");
}

}  // namespace

void MapManager::Register() {
  RegisterCell();
  RegisterScenery();
  auto map = Registry::Class<Map, engine::Component>("RogueLib.MapManager");
  map.ForScripts();
  RegisterStage(map);
  RegisterCells(map);
  RegisterMoves(map);
  RegisterFloorItems(map);
  RegisterEvents(map);
}

}  // namespace RogueLib
