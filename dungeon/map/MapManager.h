#pragma once

// The floor that is being played, in a dungeon or a party battle: its cells, rooms and items, and
// the events that its maker has hidden in it. The engines have it built from a stage and the run's
// generator (dungeon/generation does the work); everything that moves asks it where it may go.
//
// It reads no file and no clock and shows nothing: what the player should notice goes on the
// command queue, changed chips to the RunPort. Any cell may be asked for. One off the grid is no
// ground, belongs to no room and keeps nothing that is written to it.

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "dungeon/core/items/FloorItem.h"
#include "dungeon/map/CellGrid.h"
#include "dungeon/map/FLOOR.h"
#include "dungeon/map/Room.h"
#include "dungeon/map/events/DelayEvent.h"
#include "dungeon/map/events/TriggerEvent.h"
#include "dungeon/paths/IScopePathFinder.h"
#include "engine/math/Vector.h"
#include "engine/object/Component.h"
#include "foundation/collections/OrderedMap.h"
#include "foundation/json/JsonFwd.h"
#include "masterdata/formats/ChipLists.h"

namespace Master {
class DungeonData;
class StageData;
}  // namespace Master

namespace RogueLib {

class CharacterData;
class EnemyClass;
enum class WALKFLY : int;
namespace PLAYER {
class BAG;
}

class MapManager final : public engine::Component, public IScopePathFinder {
 public:
  using Item = std::shared_ptr<MAP::ITEM::DATA>;
  using Items = std::vector<Item>;  // a container and what is in it, or one item
  using BagItems = std::vector<std::shared_ptr<PLAYER::BAG>>;
  using Stepable = RogueLib::PathFinder::Stepable;

  // How many enemies, items and traps are drawn for a room.
  struct LotsCount {
    int enemy = 0;
    int item = 0;
    int trap = 0;
  };

  // A piece of scenery on the field of a party battle.
  struct EXOBJECT {
    int id = 0;
    int x = 0;  // in hundredths of a cell, y growing upward
    int y = 0;
    int adjx = 0;
    int adjy = 0;
    std::string json;
    std::string genType;
    std::string luaName;
    std::string objName;
    std::string name;
  };

  // The one that was made last, as a component or as a plain object. Throws while there is none.
  MapManager();
  static MapManager& Instance();
  static bool HasInstance();

  // --- the stage ---

  std::shared_ptr<Master::StageData> stageData;
  std::shared_ptr<Master::DungeonData> dungeonData;
  bool isStageLoaded = false;
  int loadedStageId = 0;     // the stage asked for last, found or not
  int nextStageId = 0;       // where the goals lead; 0 ends the dungeon
  int stageTurnCounter = 0;  // full turns on this floor
  ChipAnimations mapAnimationData;
  ChipAnimations mapEventAnimationData;  // played once
  std::shared_ptr<ChipLists> mapchipNoData;

  void Reset();                      // to solid wall; the stage and the start point stay
  bool LoadExcelStage(int stageId);  // false, and the rows stay, without such a stage
  bool CreateStage();                // draws; false, with a log line, when no floor came out
  void generateFromStateLoad();      // what a save does not hold
  void turnStart() { ++stageTurnCounter; }
  void SetNextStageId(int stageId);
  std::string getWakeSoundName() const;  // of the player's steps

  // The chain of dungeons; 0 for a dungeon without a row.
  static int GetFirstStageId(int dungeonId);
  static int GetNextDungeonId(int dungeonId);
  static int GetStageCount(int dungeonId);

  // How many draws the run had made after each step of the last CreateStage.
  std::vector<std::pair<std::string_view, int>> drawsAfterStep;

  // Steps of CreateStage.
  bool CheckTest1() const;  // nothing lies outside, and there is a start
  bool CheckTest2() const;  // no wall is too thin to be pictured
  void setAislePlusTurnBit();

  // --- cells and rooms ---

  CellGrid<MAP::FLOOR> mapArray;  // mapArray[cell] or mapArray(x, y)
  int maxRoomNo = 0;
  OrderedMap<int, MAP::ROOM::DATA> roomDict;

  // What the generator leaves for those who populate the floor; the tables are by room number.
  POINT startForcedPoint;
  POINT startPoint;
  std::vector<POINT> startPointList;
  std::vector<POINT> teleportPointList;
  std::vector<POINTINT> goalPointList;
  std::vector<int> spawnGoalRoom;
  OrderedMap<int, std::vector<POINTINT>> enemyPointDictList;
  OrderedMap<int, std::vector<POINTINT>> trapPointDictList;
  OrderedMap<int, std::vector<POINTINT>> itemPointDictList;
  OrderedMap<int, std::vector<POINTSTRING>> eventPointDictList;
  OrderedMap<int, LotsCount> roomLotsCountDict;
  std::vector<int> usedMapchipIndex;  // shapes of walls
  std::vector<EXOBJECT> exObjectList;

  MAP::FLOOR GetMapArray(int x, int y) const { return mapArray(x, y); }
  void SetMapArray(int x, int y, const MAP::FLOOR& data) { mapArray(x, y) = data; }
  const MAP::ROOM::DATA& Room(int roomNo) const;  // an empty one when there is none
  int IsInRoom(int x, int y) const { return IsInRoom(POINT(x, y)); }
  int IsInRoom(POINT p) const { return mapArray[p].isDoorBit ? 0 : mapArray[p].roomNo; }
  bool IsNextToDoor(POINT p) const;

  // --- moving and striking ---

  RogueLib::PathFinder PathFinder;
  RogueLib::PathFinder& GetPathFinder() override { return PathFinder; }

  // Computes the direction sets around a changed cell, or with (0, 0) those of the whole floor.
  // WriteMoveDataEx must follow: it adds what pillars allow and slant protection forbids.
  void WriteMoveData(int x, int y);
  void WriteMoveDataEx();

  // Sets of DIRECTION. Those of an enemy are narrowed by its driver parameters.
  uint8_t GetMapMoveBit(POINT p, WALKFLY t) const;
  uint8_t GetMapMoveBit(const EnemyClass& e) const;
  uint8_t GetMapAttackBit(POINT p, WALKFLY t) const;
  uint8_t GetMapAttackBit(const EnemyClass& e) const;
  uint8_t GetMapAttackBit(const CharacterData& target, WALKFLY t) const;

  // Tests of a cell's record. "Now" also asks that no enemy stands there.
  static bool FloorIsAnywhere(const MAP::FLOOR&) { return true; }
  static bool FloorIsWalkable(const MAP::FLOOR& f) { return f.walkMoveBit != 0; }
  static bool FloorIsFlyable(const MAP::FLOOR& f) { return f.flyMoveBit != 0; }
  static bool FloorIsWalkableNow(const MAP::FLOOR& f) { return FloorIsWalkable(f) && !f.enemyNo; }
  static bool FloorIsFlyableNow(const MAP::FLOOR& f) { return FloorIsFlyable(f) && !f.enemyNo; }
  static bool FloorIsTeleportable(const MAP::FLOOR& f) { return f.isTeleportBit != 0; }
  static bool FloorIsAisle(const MAP::FLOOR& f) { return f.IsAisle(); }
  static bool FloorIsRoom(const MAP::FLOOR& f) { return f.roomNo != 0; }  // doors too
  static bool FloorIsOnewayable(const MAP::FLOOR& f) {
    return FloorIsWalkableNow(f) && f.IsAisle();
  }

  // The same of a place: false off the grid, and "Now" is also false under the player.
  static bool inner(POINT p) { return p.InMapArray(); }
  static POINT PlayerCell();  // of whoever has the player's role; (0, 0) when nobody has
  static bool onPlayer(POINT p) { return p == PlayerCell(); }
  bool FloorIsAnywhere(POINT p) const override { return inner(p); }
  bool FloorIsWalkable(POINT p) const { return FloorIsWalkable(mapArray[p]); }
  bool FloorIsFlyable(POINT p) const override { return FloorIsFlyable(mapArray[p]); }
  bool FloorIsWalkableNow(POINT p) const { return FloorIsWalkableNow(mapArray[p]) && !onPlayer(p); }
  bool FloorIsFlyableNow(POINT p) const { return FloorIsFlyableNow(mapArray[p]) && !onPlayer(p); }
  bool FloorIsTeleportable(POINT p) const { return FloorIsTeleportable(mapArray[p]); }
  bool FloorIsAisle(POINT p) const override { return inner(p) && FloorIsAisle(mapArray[p]); }
  bool FloorIsRoom(POINT p) const override { return FloorIsRoom(mapArray[p]); }
  bool FloorIsOnewayable(POINT p) const { return FloorIsOnewayable(mapArray[p]); }
  RogueLib::PathFinder::Predicate FloorIsMovable(WALKFLY flag) const;
  RogueLib::PathFinder::Predicate FloorIsMovableNow(WALKFLY flag) const;

  // Step costs for the path finder: 1 onto a cell that passes the test. Unless slantAnywhere, a
  // diagonal step cuts no corner.
  template <class Test>
  auto MakeWalkableFunc(Test predicate, bool slantAnywhere) const {
    return [this, predicate, slantAnywhere](POINT from, POINT to) {
      const bool isOpen = predicate(to) && (slantAnywhere || CutsNoCorner(from, to));
      return isOpen ? 1 : RogueLib::PathFinder::kBlocked;
    };
  }
  auto StepOnewayable() const {
    return MakeWalkableFunc([this](POINT p) { return FloorIsOnewayable(p); }, false);
  }
  auto StepWalkable() const {
    return MakeWalkableFunc([this](POINT p) { return FloorIsWalkable(p); }, false);
  }
  auto StepWalkableNow() const {
    return MakeWalkableFunc([this](POINT p) { return FloorIsWalkableNow(p); }, false);
  }
  auto StepFlyableNow() const {
    return MakeWalkableFunc([this](POINT p) { return FloorIsFlyableNow(p); }, false);
  }
  Stepable StepFlyable() const override;
  Stepable StepThrowable() const override;
  Stepable StepThrowableNow() const override;

  bool isMovablePlayer(int x, int y) const {
    return mapArray(x, y).enemyNo == 0 && mapArray(x, y).walkMoveBit != 0;
  }
  bool IsMovableEnemy(WALKFLY walkFly, int x, int y) const;
  bool IsMovableEnemy(const EnemyClass& target, POINT p) const;
  CharacterData* GetCharacterAt(POINT p) const;

  // Looks at the ground, not at who stands there. Where the enemy cannot be, it slides on to the
  // nearest free cell.
  void MoveEnemy(EnemyClass& e, POINT to);

  // If a strike from nowPoint reaches its neighbour targetPoint, notes its direction at both ends.
  void AddDirection(POINT nowPoint, WALKFLY walkfly, POINT targetPoint, uint8_t& nowDirection,
                    uint8_t& targetDirection) const;

  POINT calcStraightPosition(POINT position, DIRECTION direction) const;  // the end of a charge
  POINT randPositionInRoomNo(int x, int y) const;                         // draws
  POINT getPlayerTeleportPosition(POINT oldPosition) const;               // draws

  // --- items ---

  // Those on the floor, in containers there, and carried by enemies, by their number.
  OrderedMap<int, Item> itemDict;
  std::vector<std::shared_ptr<Master::Item>> floorAvailableItems;  // kinds that may lie here

  // The lowest free numbers: of all that groups take, of the floor's, of the enemies'. Empty or 0
  // when too few are free.
  std::vector<int> FindNewItemNo(int count) const;
  int FindNewItemNoForFloor() const;
  std::vector<int> FindNewItemNoForFloors(int count) const;
  int FindNewItemNoForHaveEnemy() const;
  std::vector<int> FindNewItemNoForHaveEnemys(int count) const;

  void AddHaveEnemyItem(const Item& mapItemData);
  // An item numbered 0 gets a floor number; false when none is free.
  bool dropItem(int x, int y, const Item& mapItemData);
  Item getItemData(int x, int y) const;  // the entry itself, or none
  Items FindItem(int itemNo) const;      // clones of it and its contents; empty for none

  // Off a cell, where the entry stays; out of the table, where the cell stays.
  void clearItem(int x, int y) { mapArray(x, y).itemNo = 0; }
  int RemoveItemMap(POINT targetPoint);  // returns the number that lay there
  void RemoveItem(const Item& itemData);
  void RemoveItem(const Items& itemDatas);
  int BurnItem(POINT cell);  // returns the row of what it destroys; 0 when nothing there can burn

  static bool IsPickupItem(const Items& items);
  static bool IsThrowItem(const Items& items);
  static bool IsUseItem(const Items& items);
  static Item ItemFirst(const Items& items);  // the container, else the first, else none
  bool IsItemPutDownReady(int x, int y) const;

  // Lays a group of floor items on a cell, under new numbers; false when there are too few. The
  // cell (0, 0) loses them.
  bool ReleaseItem(const Items& itemDatas, POINT pointValue, POINT pointValueOrg);
  // Puts down or throws a container of the bag, which may break or be lost on the way, as it is on
  // the cell (0, 0). Returns the number of the item that it has pushed off the cell, or 0.
  int ReleaseItem(const BagItems& itemDatas, POINT targetPoint, bool isPutOn, POINT orgPoint);
  bool ReleaseItemFromEnemy(const Items& itemDatas, POINT pointValue);

  // A throw of `length` cells, or with 0 as far as it goes. pointValue is the cell of the enemy
  // that it hits, with that enemy's number; else where it lands, (0, 0) when it is lost, and
  // pointValueOrg is where the flight ended. Both may draw.
  void throwPlayer(int x, int y, DIRECTION direction, int length, POINTINT& pointValue,
                   POINTINT& pointValueOrg) const;
  POINT DropPosition(POINT fromPosition, POINT toPosition) const;  // (0, 0) when it is lost
  POINT NearestItemCell(POINT cell) const;  // itself or one near; (0, 0) without room. Never draws

  bool IsItemGold(int x, int y) const;
  bool IsCheckCleanGold(POINT target) const;  // and no enemy stands on it
  bool isInRoomItemGold(int x, int y) const;

  // --- walls and the player's view ---

  // Digging draws the chips of the ground around the hole.
  void RemoveWall(int x, int y, DIRECTION dir, int range);
  void RemoveRockWall(int x, int y, DIRECTION dir, int range);
  void RemoveWall8(int x, int y, int range, bool filledInFlag);

  // Chips, out of the stage's lists. The first call chooses between the two after it.
  static constexpr int kGroundChip = 1;
  void baseWriteMapchipId(int x, int y);
  void WriteGroundChips(POINT p);
  int WriteWallChip(POINT p);                 // returns the shape of the wall
  int baseGetMapChipNo(int mapChipNo) const;  // one of its variants; draws among two or more
  std::optional<int> ListedChip(int index) const;

  void UpdatePlayer();
  void SetDrawMapMode(std::string_view mode);
  void findTrap(int x, int y) { mapArray(x, y).isViewTrapBit = 1; }
  void caughtTrap(int x, int y) { findTrap(x, y); }
  void SetPitfall(int x, int y);

  // --- events: see events/EventLanguage.h. Malformed ones are logged and never throw. ---

  std::vector<MAP::TRIGGEREVENT::TriggerEvent> triggerEventList;
  std::vector<MAP::DELAYEVENT::DelayEvent> delayEventList;

  // In the order of the player's event step. A goal that acts has set the phase of the turn.
  bool IsGoalCommand(POINT point) const { return !mapArray[point].goalCommand.empty(); }
  void PlaceGoal(POINT cell, std::string_view command);  // what lies there makes way
  bool ExecuteGoalCommandForPlayerPosition(bool underfootFLag);
  bool CheckTriggerEventForRoom(int roomNo) const;
  bool ExecuteEventCommandForRoom(int roomNo, bool& executeMonsterHouseEvent);
  void ExecuteEventCommandForPlayerPosition(bool isPlayerMoved);
  void ExecuteEventCommandForEnemyDead(int targetX, int targetY, int targetExcelId);

  void executeEventCommand(int targetX, int targetY, std::string commandJson, bool isPlayerMoved,
                           bool& executeMonsterHouseEvent);
  void executeEventCommand(int targetX, int targetY, bool& executeMonsterHouseEvent);

  void EventCommandStateSave();  // once the commands that are running have left their cells
  void LogMalformed(POINT cell, std::string_view text, std::string_view fault);  // once a floor

  // The first command on the floor with this "type" or "name", and its cell; else null and (0, 0).
  Json FindEventCommandType(std::string_view typeName, POINT& found) const;
  Json FindEventCommandName(std::string_view nameName, POINT& found) const;

  // No turn goes on while a delay is pending. A map that is no component counts them down by hand.
  void AddDelayEvent(std::string function, float delayTime, std::string param, POINT point = {});
  void ClearDelayEvent() { delayEventList.clear(); }
  bool ExecDelayEvent() const { return !delayEventList.empty(); }
  void OnUpdateDelayEvent(float deltaTime);
  void OnFrame() override;

  // The floor's variables. They live in the first cells of row 0, and so are saved with the floor.
  static void SetEventCommandVariable(std::string_view name, int value);
  static void SetEventCommandVariable(std::string_view name, std::string_view value);
  static bool IsEventCommandVariable(std::string_view name);
  static int GetEventCommandVariable(std::string_view name);  // 0 when absent or no number
  static std::string GetEventCommandVariableString(std::string_view name);
  static engine::Colour GetEventCommandVariableColor(std::string_view name);
  static void SetEventCommandVariableColor(std::string_view name, std::string_view rgba);
  static engine::Vector2 GetEventCommandVariableVector2(std::string_view name);
  static void SetEventCommandVariableVector2(std::string_view name, float fx, float fy);
  static void InvalidVariableCahce();  // after writing into those cells
  static void GenVariableCahce();
  void EventCommandSetValue(std::string_view cmdvalue);  // "door=1,count=count+1,word=#text"

  static bool CommandExecuteBoolean(std::string_view cmdvalue);  // "count>=3"
  static int CommandExecuteCalc(std::string_view cmdvalue);      // "(count+1)*2"
  static int CommandExecuteStringValue(std::string_view data);   // a number or a variable

  static void Register();

 private:
  bool IsVacant(POINT p) const { return mapArray[p].enemyNo == 0 && !onPlayer(p); }
  bool CutsNoCorner(POINT from, POINT to) const {
    return from.x == to.x || from.y == to.y ||
           (mapArray[from].flyMoveBit & ToBit((to - from).ToDir())) != 0;
  }

  bool LayOut();
  void Populate();
  void NoteDraws(std::string_view step);

  // Runs `body` as one event command. When that throws, the rest of it is abandoned and logged.
  void RunCommand(POINT cell, std::string_view text, const std::function<void()>& body);

  static const OrderedMap<std::string, std::string>& Variables();

  bool isCacheVariable = false;
  OrderedMap<std::string, std::string> variableCacheData;
  int commandDepth_ = 0;      // event commands that are running, one inside the other
  bool isSaveAsked_ = false;  // by one of them
  std::vector<std::string> loggedFaults_;
};

}  // namespace RogueLib
