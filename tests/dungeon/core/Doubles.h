/*
 * Lets a RogueEngine run with no real floor, player, enemies or save behind it. The doubles write
 * their calls into one shared list, so a test sees the order across all of them and not just
 * within each. Tests steer a run through public fields: which stages exist, whether a side has
 * actions left, and which phase the player's steps lead to. TestRun wires everything together;
 * TakeCalls and TakeCommands hand over what has gathered and leave nothing behind for the next
 * check.
 */
#pragma once

// The neighbours of the engine, reduced to what a test sets and to a record of what they were
// asked.

#include <algorithm>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "dungeon/core/characters/EnemyBase.h"
#include "dungeon/core/commands/CommandQueueManager.h"
#include "dungeon/core/grid/MapConst.h"
#include "dungeon/core/run/RogueDataManager.h"
#include "dungeon/core/run/RogueEngine.h"
#include "foundation/text/Text.h"
#include "masterdata/tables/dungeon/DungeonData.h"
#include "masterdata/tables/dungeon/StageData.h"

namespace RogueLib {

using Calls = std::vector<std::string>;

// A character with nothing but its record. Takes every hit in full.
class Fighter : public EnemyBase {
 public:
  // Reset comes first, so the 100 hit points hold whatever it leaves behind.
  explicit Fighter(Calls* record = nullptr) : calls(record) {
    Reset();
    hitPoint = maxHitPoint = 100;
  }

  // Not owned. Null, the default, turns the record off, so a fighter that only serves as data
  // stays silent.
  Calls* calls;
  // Raw texts by name, which the parameter getters below read and parse on each call; a test can
  // change them at any time. The entry "SPLIT" makes the fighter part of a split enemy, and the
  // value "OWNER" makes it the owner.
  OrderedMap<std::string, std::string> driverParams;
  int criticalDamageRate = 100;
  int party = 0;
  // Running sums of what yoDamageAdd and hiDamageAdd were given. Several hits add up, so a test
  // that wants one hit needs a new fighter or has to set them back.
  int64_t dealt = 0;
  int64_t taken = 0;
  // The latest hit in full, so a test can check what the damage arithmetic made of it. It is also
  // set by hits without after-check, which go through AddDamage.
  DamageInfo lastHit;

  int CriticalDamageRate() const override { return criticalDamageRate; }
  OrderedMap<std::string, std::string> GetDriverParam(std::string_view name) const override;
  int GetDriverParamInt(std::string_view name, int fallback) const override;
  bool IsDriverParam(std::string_view name) const override { return driverParams.contains(name); }
  bool IsSplitParam() const override { return IsDriverParam("SPLIT"); }
  bool IsSplitOwner() const override {
    // The check for the key has to come first, since at() expects the entry to exist.
    return IsSplitParam() && driverParams.at("SPLIT") == "OWNER";
  }
  // Dying is only noted. The fighter keeps its state and can be examined afterwards.
  void DieMessage() override { Note("DieMessage"); }
  void Die() override { Note("Die"); }
  int PartyNo() const override { return party; }
  int LimitBreakCount() const override { return 2; }
  void yoDamageAdd(int value) override { dealt += value; }
  void hiDamageAdd(int value) override { taken += value; }

  void SkipTurn(int) override {}
  void FromAttacked(CharacterData*) override { Note("FromAttacked"); }
  bool AddDamage(const DamageInfo& damage) override;
  void AddDamageNoAfterCheck(const DamageInfo& damage) override { AddDamage(damage); }
  using CharacterData::AddDamage;
  using CharacterData::AddDamageNoAfterCheck;
  void OnKillEntity(CharacterData&, bool) override { Note("OnKillEntity"); }
  void OnAfterDamaged(CharacterData&) override { Note("OnAfterDamaged"); }
  std::string Name() const override { return "Fighter"; }
  WALKFLY WalkFlyType() const override { return WALKFLY::WALK; }
  bool IsProtected(std::string_view, bool) override { return false; }
  void MoveTo(POINT to, bool) override { position = to; }
  void Update() override {}
  void UpdateStatusIcon() override {}

 private:
  void Note(const char* call) {
    if (calls) calls->push_back(call);
  }
};

// A floor that answers from its fields or with constants and builds no cells of its own. Loading
// and building can each be made to fail on their own, through stages and isBuilt.
class FloorDouble : public FloorMap {
 public:
  explicit FloorDouble(Calls& record);

  Calls& calls;
  // LoadExcelStage succeeds for these ids alone. The first stage id and the stage count below are
  // fixed at 11 and 2 and do not follow a change made here.
  std::vector<int> stages = {11, 12};  // the stages that exist
  bool isDelayed = false;
  bool isBuilt = true;
  std::vector<POINT> doors;
  std::vector<POINT> goals;

  void Reset() override { calls.push_back("map.Reset"); }
  bool LoadExcelStage(int stageId) override;
  bool CreateStage() override;
  // The text itself goes into the record, without the "map." prefix of the other calls.
  void EventCommandSetValue(std::string_view text) override { calls.emplace_back(text); }
  void UpdatePlayer() override { calls.push_back("map.UpdatePlayer"); }
  int GetFirstStageId(int) const override { return 11; }
  int GetNextDungeonId(int) const override { return 0; }
  int GetStageCount(int) const override { return 2; }
  bool ExecDelayEvent() const override { return isDelayed; }
  // Splits the floor by column: x below 20 is room 1, the rest counts as room 0. The row does not
  // matter.
  int RoomNo(const POINT& cell) const override { return cell.x < 20 ? 1 : 0; }
  bool IsDoor(const POINT& cell) const override { return Has(doors, cell); }
  int FloorBit(const POINT&) const override { return 16; }
  bool IsGoalCommand(const POINT& cell) const override { return Has(goals, cell); }
  bool dropItem(int x, int y, const std::shared_ptr<MAP::ITEM::DATA>& item) override;

 private:
  static bool Has(const std::vector<POINT>& cells, const POINT& cell);
};

// The player's side, reduced to notes and phase changes. Deciding, acting and events each end by
// moving the engine to the phase the test has chosen; attacks, moves and traps leave the phase
// alone.
class PlayerDouble : public PlayerSide {
 public:
  explicit PlayerDouble(Calls& record) : calls(record), bag(64) {}

  Calls& calls;
  Fighter player;
  PlayerPower power;
  std::vector<PLAYER::BAG> bag;
  // False means that the turn is over as soon as the engine asks. A test that needs further rounds
  // sets it and has to clear it again, since no method here does.
  bool hasActions = false;
  bool isOnGround = true;
  PHASE afterDecision = PHASE::PLAYER_ACTION_DECISION;  // the same: it waits
  // Go writes these into the engine's phase as soon as the step is noted, so setting them before a
  // step decides where the run continues.
  PHASE afterAction = PHASE::ATTACK_ENEMY_ACTION_DECISION;
  PHASE afterEvent = PHASE::ENEMY_MOVE;
  // The answer to every near and far walk, whatever the target. Empty unless the test fills it.
  std::vector<POINT> path;

  CharacterData& Player() override { return player; }
  std::span<PLAYER::BAG> Bag() override { return bag; }
  PlayerPower Power() override { return power; }
  void Reset() override { calls.push_back("player.Reset"); }
  void ResetDecision() override { calls.push_back("player.ResetDecision"); }
  void GoalForStageClear() override {}
  void GoalForDungeonClear() override {}
  bool IsCheckMoveReady() const override { return isOnGround; }

  void turnFirst() override { calls.push_back("player.turnFirst"); }
  bool isEndOfTurn() const override { return !hasActions; }
  void turnExecuteStatusRecovery() override { calls.push_back("player.recover"); }
  // Full turns and sub-turns get different notes, so the record shows which kind the engine
  // started.
  void turnStart(bool isFull) override {
    calls.push_back(isFull ? "player.turnStart" : "player.subTurn");
  }
  void turnDecision() override { Go("player.decide", afterDecision); }
  void turnAction() override { Go("player.act", afterAction); }
  void turnExecuteAttack() override { calls.push_back("player.attack"); }
  void turnExecuteMove() override { calls.push_back("player.move"); }
  void turnExecuteTrap() override { calls.push_back("player.trap"); }
  void turnExecuteEvent() override { Go("player.event", afterEvent); }
  void turnExecuteEventWait() override;
  void turnEnd() override { calls.push_back("player.turnEnd"); }
  DIRECTION searchDirection(bool) override;

  void setItemSwing(int) override {}
  void setItemShot(int) override {}
  void setItemPickUp() override {}
  void setItemUse(int) override {}
  void setItemDrop(int) override {}
  void setItemThrow(int) override {}
  void setFloorItemUse() override {}
  void setFloorItemThrow() override {}
  void setFloorItemPickupAndPutDownBagItem(int) override {}
  void setPlayerFolderItem(int, int) override {}
  void setFloorItemPlayerFolderItem(int) override {}
  void setItemAdd(std::string_view) override {}
  void setPlayerFolderItemForSilent(int, int) override {}
  std::string getInventoryName(int itemNo) const override;

  std::vector<POINT> setAutoNearMove(int x, int y) override { return Walk("near", {x, y}); }
  std::vector<POINT> setAutoFarMove(int x, int y) override { return Walk("far", {x, y}); }
  // Hands the cells back unchanged and notes nothing, unlike the near and far walks.
  std::vector<POINT> setAutoMove(const std::vector<POINT>& cells) override { return cells; }
  void setAutoAttack(DIRECTION) override { calls.push_back("player.autoAttack"); }
  bool checkReadyAutoMove(const POINT&, int, int) const override { return true; }

 private:
  void Go(const char* call, PHASE next);
  std::vector<POINT> Walk(const char* kind, const POINT& target);
};

// The enemies' side with no enemies in it: Enemy() answers null for every number. Its steps are
// noted but leave the phase alone, so the engine itself has to move on after them.
class EnemiesDouble : public EnemySide {
 public:
  explicit EnemiesDouble(Calls& record) : calls(record) {}

  Calls& calls;
  bool hasActions = false;
  bool hasBoss = false;

  EnemyBase* Enemy(int) override { return nullptr; }
  bool IsSpawnBoss() const override { return hasBoss; }
  void Reset() override { calls.push_back("enemies.Reset"); }
  void ResetDecision() override { calls.push_back("enemies.ResetDecision"); }
  void TurnFirst() override { calls.push_back("enemies.turnFirst"); }
  bool IsEndOfTurn() const override { return !hasActions; }
  void TurnStart(bool isFull) override {
    calls.push_back(isFull ? "enemies.turnStart" : "enemies.subTurn");
  }
  void TurnPlayerAttackDecision() override { calls.push_back("enemies.answer"); }
  void TurnCounterAttack() override { calls.push_back("enemies.counter"); }
  // Answers true at once, with no step left open.
  bool TurnDecision() override {
    calls.push_back("enemies.decide");
    return true;
  }
  void TurnExecuteAttack() override { calls.push_back("enemies.attack"); }
  void TurnExecuteMove() override { calls.push_back("enemies.move"); }
  void TurnEnd() override { calls.push_back("enemies.turnEnd"); }
};

// Notes the two ways of writing. Check and Load answer false, so the engine finds no saved run to
// continue.
class SaveDouble : public RunSave {
 public:
  explicit SaveDouble(Calls& record) : calls(record) {}

  Calls& calls;

  void SaveBuffer() override { calls.push_back("save.SaveBuffer"); }
  void Save() override { calls.push_back("save.Save"); }
  void StateSaveWaitTimes() override {}
  bool Check() override { return false; }
  bool Load() override { return false; }
  void Delete() override {}
};

// An engine between its doubles.
struct TestRun {
  // Has to stay the first member: members are built in the order of declaration, and all doubles
  // below take a reference to this list.
  Calls calls;
  FloorDouble map{calls};
  SaveDouble save{calls};
  RogueEngine engine{map, save, std::make_unique<PlayerDouble>(calls),
                     std::make_unique<EnemiesDouble>(calls)};
  // The casts hold because the engine was built with exactly these two types just above. The
  // engine owns both objects, so the references last only as long as it keeps them.
  PlayerDouble& player = static_cast<PlayerDouble&>(*engine.playerManager);
  EnemiesDouble& enemies = static_cast<EnemiesDouble&>(*engine.enemyManager);

  // Empties the list in place and returns its former content. The doubles go on writing into the
  // same list.
  Calls TakeCalls() { return std::exchange(calls, {}); }
  static std::vector<std::string> TakeCommands();  // their message ids
};

// Splits a text such as "a=1&b" into a = "1" and b = "". A later item with the same key replaces
// the earlier one, and an unknown name gives an empty map.
inline OrderedMap<std::string, std::string> Fighter::GetDriverParam(std::string_view name) const {
  OrderedMap<std::string, std::string> items;
  const auto param = driverParams.find(name);
  if (param == driverParams.end()) return items;
  for (std::string_view item : Split(param->second, "&")) {
    const auto parts = Split(item, "=");
    items[std::string(parts[0])] = parts.size() > 1 ? parts[1] : "";
  }
  return items;
}

inline int Fighter::GetDriverParamInt(std::string_view name, int fallback) const {
  const auto param = driverParams.find(name);
  // The fallback serves twice: for a missing entry and for a text that is not a number.
  return param == driverParams.end() ? fallback : ToInt32(param->second).value_or(fallback);
}

inline bool Fighter::AddDamage(const DamageInfo& damage) {
  Note("AddDamage");
  lastHit = damage;
  // AddHitPoint takes a change, so the damage goes in negated. Nothing is reduced for defence or
  // element.
  AddHitPoint(-damage.Num());
  return IsDead();
}

// The dungeon's data is there from the start, so the gold limit of 1000 applies even before a
// stage is loaded.
inline FloorDouble::FloorDouble(Calls& record) : calls(record) {
  dungeonData = std::make_shared<Master::DungeonData>();
  dungeonData->MaxGold = 1000;
}

inline bool FloorDouble::LoadExcelStage(int stageId) {
  // Set before the id is checked: after a failed load it names the stage that was asked for, while
  // stageData still holds the one from before.
  loadedStageId = stageId;
  if (std::find(stages.begin(), stages.end(), stageId) == stages.end()) return false;
  stageData = std::make_shared<Master::StageData>();
  stageData->Id = stageId;
  stageData->DungeonId = 1;
  return true;
}

inline bool FloorDouble::CreateStage() {
  // The seed goes into the note, so a test can tell whether the random numbers were seeded before
  // the stage was built, and with what.
  calls.push_back("map.CreateStage after " + std::to_string(RogueDataManager::Random().Seed()));
  return isBuilt;
}

inline bool FloorDouble::dropItem(int x, int y, const std::shared_ptr<MAP::ITEM::DATA>& item) {
  calls.push_back("map.dropItem " + POINT(x, y).ToString());
  // Every dropped item gets the same number, so the dictionary holds the latest one alone. The
  // number is written into the caller's item as well, which must not be null.
  item->itemNo = MAP::CONST::ITEM_INDEX_START;
  itemDict[item->itemNo] = item;
  return true;
}

inline bool FloorDouble::Has(const std::vector<POINT>& cells, const POINT& cell) {
  return std::find(cells.begin(), cells.end(), cell) != cells.end();
}

inline void PlayerDouble::Go(const char* call, PHASE next) {
  calls.push_back(call);
  // The double has no link to its own engine; the phase goes to the one that Instance() returns.
  RogueEngine::Instance().phase = next;
}

inline void PlayerDouble::turnExecuteEventWait() {
  calls.push_back("player.eventWait");
  // While the flag is set the phase stays, and the engine comes back to wait again. After that the
  // enemies move, whatever afterEvent says.
  if (!isEventWaltFlag) RogueEngine::Instance().phase = PHASE::ENEMY_MOVE;
}

inline DIRECTION PlayerDouble::searchDirection(bool) {
  calls.push_back("player.face");
  return DIRECTION::NONE;
}

inline std::string PlayerDouble::getInventoryName(int itemNo) const {
  return "item " + std::to_string(itemNo);
}

inline std::vector<POINT> PlayerDouble::Walk(const char* kind, const POINT& target) {
  calls.push_back(std::string("player.") + kind + " " + target.ToString());
  return path;
}

// Drains the shared queue and keeps the ids in their order; everything else in the commands is
// dropped.
inline std::vector<std::string> TestRun::TakeCommands() {
  std::vector<std::string> ids;
  for (const auto& command : CommandQueueManager::Instance().TakeAll()) {
    ids.push_back(command.messageId);
  }
  return ids;
}

}  // namespace RogueLib
