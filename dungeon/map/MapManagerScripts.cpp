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

void RegisterCell() {
  using Cell = MAP::FLOOR;
  Registry::Class<Cell>("RogueLib.MAP.FLOOR")
      .ForScripts()
      .Field("baseMapChipId", &Cell::baseMapChipId)
      .Field("backMapChipId", &Cell::backMapChipId)
      .Field("backFrontMapChipId", &Cell::backFrontMapChipId)
      .Field("frontMapChipId", &Cell::frontMapChipId)
      .Field("roomNo", &Cell::roomNo)
      .Field("enemyNo", &Cell::enemyNo)
      .Field("itemNo", &Cell::itemNo)
      .Field("trapExcelId", &Cell::trapExcelId)
      .Field("floorBit", &Cell::floorBit)
      .Field("elementPositiveBit", &Cell::elementPositiveBit)
      .Field("elementNegativeBit", &Cell::elementNegativeBit)
      .Field("walkMoveBit", &Cell::walkMoveBit)
      .Field("flyMoveBit", &Cell::flyMoveBit)
      .Field("directAttackBit", &Cell::directAttackBit)
      .Field("rangeAttackBit", &Cell::rangeAttackBit)
      .Field("isDoorBit", &Cell::isDoorBit)
      .Field("isWalkBit", &Cell::isWalkBit)
      .Field("isTeleportBit", &Cell::isTeleportBit)
      .Field("isMonsterHouseBit", &Cell::isMonsterHouseBit)
      .Field("isBossHouseBit", &Cell::isBossHouseBit)
      .Field("isViewTrapBit", &Cell::isViewTrapBit)
      .Field("isHazeBit", &Cell::isHazeBit)
      .Field("isFogBit", &Cell::isFogBit)
      .Field("isMistBit", &Cell::isMistBit)
      .Field("isWalkmapBit", &Cell::isWalkmapBit)
      .Field("isViewmapBit", &Cell::isViewmapBit)
      .Field("isMinimapBit", &Cell::isMinimapBit)
      .Field("isPlusTurnBit", &Cell::isPlusTurnBit)
      .Field("isObstacles", &Cell::isObstacles)
      .Field("isSlantProtection", &Cell::isSlantProtection)
      .Field("eventCommand", &Cell::eventCommand)
      .Field("goalCommand", &Cell::goalCommand)
      .Field("damageCommand", &Cell::damageCommand)
      .Field("enemyDirection", &Cell::enemyDirection)
      .Operation<&Cell::Reset>("Reset");
}

void RegisterScenery() {
  using Object = Map::EXOBJECT;
  Registry::Class<Object>("RogueLib.MapManager+EXOBJECT")
      .ForScripts()
      .Field("id", &Object::id)
      .Field("x", &Object::x)
      .Field("y", &Object::y)
      .Field("adjx", &Object::adjx)
      .Field("adjy", &Object::adjy)
      .Field("json", &Object::json)
      .Field("genType", &Object::genType)
      .Field("luaName", &Object::luaName)
      .Field("objName", &Object::objName)
      .Field("name", &Object::name);
}

Map* MapOrNone() { return Map::HasInstance() ? &Map::Instance() : nullptr; }

// A field for reading only.
template <auto member>
auto CopyOf() {
  return Map::Instance().*member;
}

// Scripts call these on the map, as all others: map:StepWalkable().
template <auto function, class... Arguments>
auto OnMap(const Map*, Arguments... arguments) {
  return function(arguments...);
}

template <auto makeStep>
Map::Stepable StepFunction(const Map*) {
  return [](POINT from, POINT to) { return (Map::Instance().*makeStep)()(from, to); };
}

std::vector<POINT> CellsOfRoom(const Map& map, int roomNo) { return map.Room(roomNo).position; }

void RunEventCommand(Map& map, int x, int y, std::string command, bool isPlayerMoved) {
  bool isBossHouse = false;
  map.executeEventCommand(x, y, std::move(command), isPlayerMoved, isBossHouse);
}

void RegisterStage(engine::ClassBuilder<Map>& map) {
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
      .Operation<&Map::SetNextStageId>("SetNextStageId")
      .Operation<&Map::getWakeSoundName>("getWakeSoundName")
      .Operation<&OnMap<&Map::GetFirstStageId, int>>("GetFirstStageId")
      .Operation<&OnMap<&Map::GetNextDungeonId, int>>("GetNextDungeonId")
      .Operation<&OnMap<&Map::GetStageCount, int>>("GetStageCount");
}

void RegisterCells(engine::ClassBuilder<Map>& map) {
  map.Operation<&Map::GetMapArray>("GetMapArray")
      .Operation<&Map::SetMapArray>("SetMapArray")
      .Operation<&CellsOfRoom>("GetRoomCells")
      .Operation<Taking<int, int>(&Map::IsInRoom)>("IsInRoom")
      .Operation<Taking<POINT>(&Map::IsInRoom)>("IsInRoom")
      .Operation<&Map::WriteMoveData>("WriteMoveData")
      .Operation<&Map::WriteMoveDataEx>("WriteMoveDataEx")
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
      .Operation<&Map::RemoveWall>("RemoveWall")
      .Operation<&Map::RemoveRockWall>("RemoveRockWall")
      .Operation<&Map::RemoveWall8>("RemoveWall8")
      .Operation<&Map::UpdatePlayer>("UpdatePlayer")
      .Operation<&Map::SetDrawMapMode>("SetDrawMapMode")
      .Operation<&Map::findTrap>("findTrap")
      .Operation<&Map::SetPitfall>("SetPitfall");
}

void RegisterMoves(engine::ClassBuilder<Map>& map) {
  map.Operation<&Map::GetPathFinder>("GetPathFinder")
      .Operation<&StepFunction<&Map::StepOnewayable>>("StepOnewayable")
      .Operation<&StepFunction<&Map::StepWalkable>>("StepWalkable")
      .Operation<&StepFunction<&Map::StepWalkableNow>>("StepWalkableNow")
      .Operation<&StepFunction<&Map::StepFlyable>>("StepFlyable")
      .Operation<&StepFunction<&Map::StepFlyableNow>>("StepFlyableNow")
      .Operation<&StepFunction<&Map::StepThrowable>>("StepThrowable")
      .Operation<&StepFunction<&Map::StepThrowableNow>>("StepThrowableNow")
      .Operation<&Map::isMovablePlayer>("isMovablePlayer")
      .Operation<Taking<WALKFLY, int, int>(&Map::IsMovableEnemy)>("IsMovableEnemy")
      .Operation<Taking<const EnemyClass&, POINT>(&Map::IsMovableEnemy)>("IsMovableEnemy")
      .Operation<&Map::GetCharacterAt>("GetCharacterAt")
      .Operation<&Map::MoveEnemy>("MoveEnemy")
      .Operation<&Map::calcStraightPosition>("calcStraightPosition")
      .Operation<&Map::randPositionInRoomNo>("randPositionInRoomNo")
      .Operation<&Map::getPlayerTeleportPosition>("getPlayerTeleportPosition");
}

void RegisterFloorItems(engine::ClassBuilder<Map>& map) {
  map.Property<&CopyOf<&Map::itemDict>>("itemDict")
      .Operation<&Map::FindNewItemNoForFloor>("FindNewItemNoForFloor")
      .Operation<&Map::dropItem>("dropItem")
      .Operation<&Map::getItemData>("getItemData")
      .Operation<&Map::FindItem>("FindItem")
      .Operation<&Map::clearItem>("clearItem")
      .Operation<&Map::RemoveItemMap>("RemoveItemMap")
      .Operation<Taking<const Map::Item&>(&Map::RemoveItem)>("RemoveItem")
      .Operation<&Map::IsItemPutDownReady>("IsItemPutDownReady")
      .Operation<&Map::DropPosition>("DropPosition")
      .Operation<&Map::IsItemGold>("IsItemGold");
}

void RegisterEvents(engine::ClassBuilder<Map>& map) {
  map.Operation<&Map::IsGoalCommand>("IsGoalCommand")
      .Operation<&RunEventCommand>("executeEventCommand")
      .Operation<&Map::AddDelayEvent>("AddDelayEvent")
      .Property<&Map::ExecDelayEvent>("ExecDelayEvent")
      .Operation<Taking<std::string_view, int>(&Map::SetEventCommandVariable)>(
          "SetEventCommandVariable")
      .Operation<Taking<std::string_view, std::string_view>(&Map::SetEventCommandVariable)>(
          "SetEventCommandVariable")
      .Operation<&Map::IsEventCommandVariable>("IsEventCommandVariable")
      .Operation<&Map::GetEventCommandVariable>("GetEventCommandVariable")
      .Operation<&Map::GetEventCommandVariableString>("GetEventCommandVariableString")
      .Operation<&Map::SetEventCommandVariableColor>("SetEventCommandVariableColor")
      .Operation<&Map::SetEventCommandVariableVector2>("SetEventCommandVariableVector2")
      .Operation<&Map::EventCommandSetValue>("EventCommandSetValue")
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
