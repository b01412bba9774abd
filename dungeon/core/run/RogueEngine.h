#pragma once

// The dungeon engine of a run. The scene controller opens its RunPort, makes the engine
// with its map and its save, sets a run and its floors up, and calls Run and UpdateFrame once per
// frame while it has nothing left to present. What happened is then on the command queue. Menus,
// touch control and scripts request the player's next command here; saves restore a run through it.
//
// It never draws, waits or reads a file, and a run without a scene needs no RunPort.

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "dungeon/core/run/Battle.h"
#include "dungeon/core/run/TurnSteps.h"

namespace RogueLib {

class LoadSaveManager;
namespace MAP::ITEM {
class DATA;
}
namespace PLAYER {
class BAG;
}

namespace STRUCT {

// A line of the item menu.
struct INVENTORY {
  std::string itemName;
  int itemNo = 0;
  int itemId = 0;
  int attackAdjust = 0;
  int defenseAdjust = 0;
  int stackCount = 0;  // of a wand, its charges
  bool isUseFlag = false;
  bool isDropFlag = false;
  bool isShotFlag = false;
  bool isSwingFlag = false;
};

}  // namespace STRUCT

class RogueEngine final : public Battle {
 public:
  RogueEngine(MapManager& map, LoadSaveManager& save);
  ~RogueEngine() override;

  static RogueEngine& Instance();  // throws while there is none
  static bool HasInstance();

  const engine::Ref<LoadSaveManager> loadsaveManager;
  const std::unique_ptr<PlayerManager> playerManager;
  const std::unique_ptr<EnemyManager> enemyManager;
  std::unique_ptr<TurnSteps> steps;

  // While both coordinates are set, taps walk and attack toward this one cell only.
  POINT MoveRestriction;
  bool IsPlayLuaEventFlag = false;  // set by scripts: the scene holds the end of the run back

  EnemyRoster& Roster() override;
  CharacterData& PlayerRole() override;

  // A new run: ResetGame, ResetDungeon. Then for each floor: StageLoad, GetStageSeed, CreateStage
  // until it answers true, StartStage; UpdateNextStage leads on from a goal.
  void Reset();
  void ResetGame();
  void ResetDungeon();
  bool CreateStage(STRUCT::STAGE stage);
  void StartStage();
  void GoalForStageClear();
  void GoalForDungeonClear();
  void ContinueGame();  // after a defeat

  // A loaded save puts its run state and stage record in place. An empty id keeps the current one.
  void StateLoadReset(const SYSTEM::Data& run, const MAP::STAGE::Data& stage);

  // One update: on to where the player must decide, a wait begins, or the player's event step has
  // run. The enemies' half of the turn and all up to the next decision come with the next update,
  // when what the player did has been presented. `mainloop` tells the player side that a frame
  // calls, not a set-up. A step that fails is logged, and the turn goes on with the next one.
  void UpdateFrame(bool mainloop);
  bool IsMainLoop() const { return isMainLoop_; }

  void SendPhaseStart();
  DIRECTION SearchPlayerAutoDirection(bool turn);
  void RemoveEventWait();
  void ResetInputWait();
  void AddStepCount() { systemData_.StepCountUp(); }

  int GetFirstStageId(int dungeonId) const;
  int GetNextDungeonId(int dungeonId) const;
  int GetStageCount(int dungeonId) const;
  bool IsFirstStage() const;

  bool StateCheck();
  bool StateLoad();
  void StateSave();  // these two save nothing while a lesson runs: it could not go on from there
  void StateSaveWaitTimes();
  void StateDelete();
  void StateSaveEnable();
  void StateSaveDisable();

  // The player's command for the next decision; ignored while one is pending.
  void ItemSwing(int itemNo);
  void ItemShot(int itemNo);
  void ItemPickUp();
  void ItemUse(int itemNo);
  void ItemDrop(int itemNo);
  void ItemThrow(int itemNo);
  void FloorItemUse();
  void FloorItemThrow();
  void FloorItemPickupAndPutDownBagItem(int itemNo);
  void ItemPlayerFolderItem(int targetItemNo, int folderItemNo);
  void FloorItemPlayerFolderItem(int folderItemNo);
  bool IsPlayerCommandReady() const { return phase == PHASE::PLAYER_ACTION_DECISION; }

  // At once, without a turn.
  void ItemAdd(std::string_view itemCode);
  void MoveItemForSilent(int targetItemNo, int folderItemNo);
  void SetPlayerDirection(DIRECTION direction);
  void PlayerDirection(DIRECTION direction, bool turnFlag);  // the opposite one with turnFlag

  // Walks replace each other. A walk toward a goal saves the run first.
  void PlayerAutoNearMove(int x, int y);  // stops when enemies come in sight
  void PlayerAutoFarMove(int x, int y, bool isGoalSave);
  void PlayerAutoMoveRelative(int diffX, int diffY);  // a tap
  void PlayerAutoMove(const std::vector<POINT>& path);
  void PlayerAutoMoveCancel();
  bool PlayerReadyAutoMove(int diffX, int diffY) const;
  void PlayerAutoAttack(DIRECTION direction);

  // The items at the top of the bag, in their order; SortInventory orders them as their rows say.
  // Page -1 and allFlag list all of them.
  void SortInventory();
  std::vector<STRUCT::INVENTORY> GetInventory(int pageNo, int numberOfLines, bool allFlag) const;

  // Makes an item and puts it on the floor. An upper-case code makes an identified one, a code that
  // ends in "@" a cursed one. None for an unknown code.
  std::shared_ptr<MAP::ITEM::DATA> DropItem(const std::string& itemCode, const POINT& cell,
                                            bool isCommand);
  std::shared_ptr<MAP::ITEM::DATA> DropItem2(const std::string& itemCode, int stackCount,
                                             const POINT& cell, bool isCommand);

  static void Register();

 private:
  // For scripts.
  PlayerManager& Player() { return *playerManager; }
  EnemyManager& Enemies() { return *enemyManager; }
  void StateLoadResetFromLua(int gameSeed, std::string stageDropVorns, std::string bgmAfterContinue,
                             std::string playGuid, float playTime, int continueCount,
                             int stageStepCount, int floorStepCount, bool isClear, int dungeonId,
                             int stageId, int stageSeed, int randCounter, bool isTeleportReadyFlag);

  bool Step();                      // whether the update goes on with the next phase
  bool Take(TurnSteps::Step step);  // false when it failed, which is logged
  bool GoOn(TurnSteps::Step step, PHASE next);
  void Steer(TurnSteps::Step step, PHASE afterFailure);
  void StartTurn();
  std::string StageMusic() const;

  bool IsRestricted(const POINT& target) const;
  void SaveBeforeGoal(const POINT& target);
  void SendWalk(const std::vector<POINT>& path, int autoKind, const POINT& from);
  STRUCT::INVENTORY InventoryLine(const PLAYER::BAG& item) const;

  bool isBootFirst_ = false;  // the first decision on a floor turns the player toward a target
  bool isMainLoop_ = false;
  bool isUpdating_ = false;
};

}  // namespace RogueLib
