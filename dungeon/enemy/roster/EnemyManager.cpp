// The enemies' half of a turn, and their routes.

#include "dungeon/enemy/EnemyManager.h"

#include <algorithm>
#include <cstdlib>

#include "dungeon/enemy/World.h"
#include "dungeon/paths/AStarPathFinder.h"
#include "scripting/host/ScriptMachine.h"

namespace RogueLib {
namespace {

// How far the roster floods the floor from the player when PlayerDistance is asked.
constexpr int kDistanceRange = 5;

// An enemy with turns left may still be finished for now, because its attack has been made.
// Attacks and moves both go by this.
bool CanStillAct(const EnemyClass& enemy) {
  return enemy.turnCounter > 0 && !enemy.isTurnCompletedAttackFlag;
}

}  // namespace

EnemyManager::EnemyManager() : EnemyRoster(kDistanceRange) {}

EnemyManager& EnemyManager::Instance() { return *RogueEngine::Instance().enemyManager; }

// Also the first step of Generate. Besides the slots it empties the lists of what may spawn or be
// reborn, so those have to be filled again afterwards.
void EnemyManager::Reset() {
  if (ScriptMachine* scripts = ScriptMachine::Instance()) scripts->LoadFile("enemy.lua");
  ResetSlots();
  ClearRebirthList();
}

// --- questions ---

int EnemyManager::FindEnemyNo(int excelId) const {
  // Gives the lowest number among the living enemies of this kind. 0 can mean "none" because slot
  // 0 is never handed out.
  for (const EnemyClass& enemy : enemyClasses) {
    if (!enemy.IsDead() && enemy.excelId == excelId) return enemy.enemyNo;
  }
  return 0;
}

bool EnemyManager::IsSpawnBoss() const {
  return std::ranges::any_of(
      enemyClasses, [](const EnemyClass& enemy) { return !enemy.IsDead() && enemy.IsBoss(); });
}

// Places count from 1, so that 0 is free to say that the enemy is not in the order of turns.
int EnemyManager::GetActionOrder(int enemyNo) const {
  const auto place = std::ranges::find(actionList, enemyNo);
  return place == actionList.end() ? 0 : static_cast<int>(place - actionList.begin()) + 1;
}

bool EnemyManager::IsDeadTurn(int enemyNo) {
  const EnemyClass* enemy = Find(enemyNo);
  return enemy && enemy->isTurnEndedFlag;
}

bool EnemyManager::IsAutoTargetReady(int enemyNo) {
  const EnemyClass* enemy = Find(enemyNo);
  return enemy && !enemy->IsInvisible() && !enemy->IsHiddenAsGold() &&
         !enemy->IsDriverParam("NotLOOK");
}

bool EnemyManager::IsStatusAilment(int roomNo) {
  // Room 0 stands for no room at all, so enemies outside the rooms are not counted together as if
  // they shared one.
  return roomNo != 0 && std::ranges::any_of(Instance().enemyClasses, [&](const EnemyClass& enemy) {
           return !enemy.IsDead() && enemy.inRoomNo == roomNo && enemy.IsStatusAilment();
         });
}

// --- a turn ---

// Whatever an enemy does may kill others and bring new ones, so every pass walks a copy.
std::vector<EnemyHandle> EnemyManager::Snapshot(bool (*takesPart)(const EnemyClass&)) const {
  // The test is made now, for all at once, and not when each one's turn comes. Callers must
  // therefore go through Alive(), which drops those that have died or whose slot has passed to
  // another since. A null test takes everyone.
  std::vector<EnemyHandle> handles;
  handles.reserve(actionList.size());
  for (const int enemyNo : actionList) {
    const EnemyClass& enemy = enemyClasses.at(enemyNo);
    if (!takesPart || takesPart(enemy)) handles.push_back(enemy.Handle());
  }
  return handles;
}

void EnemyManager::TurnFirst() {
  // After a state has been loaded the counters hold turns still to be played, so they are left
  // alone this once. The flag is cleared by the reading.
  if (std::exchange(isStateLoadFlag, false)) return;
  for (const int enemyNo : actionList) enemyClasses.at(enemyNo).turnCounter = 0;
}

bool EnemyManager::IsEndOfTurn() const {
  return std::ranges::none_of(actionList, [this](int enemyNo) {
    const EnemyClass& enemy = enemyClasses.at(enemyNo);
    // A dead enemy may still be in the list with turns left, and would otherwise keep the turn
    // from ending.
    return enemy.turnCounter > 0 && !enemy.IsDead();
  });
}

// Respawning comes before the snapshot, so newcomers start their turn together with the rest.
void EnemyManager::TurnStart(bool turnRecoveryFlag) {
  if (run::Player().IsDead()) return;
  // Dead() sets this again at the first kill of the new turn.
  isKillEnemyTurn_ = false;
  if (turnRecoveryFlag) {
    TurnRespawnStageData();
    TurnRespawnRockInfinity();
  }
  for (const EnemyHandle& handle : Snapshot()) {
    if (EnemyClass* enemy = handle.Alive()) enemy->TurnStart(turnRecoveryFlag);
  }
}

// Leaves nobody with a turn to play, so IsEndOfTurn holds afterwards.
void EnemyManager::ResetDecision() {
  for (const int enemyNo : actionList) {
    enemyClasses.at(enemyNo).turnCounter = 0;
    enemyClasses.at(enemyNo).isTurnEndedFlag = true;
  }
}

// Opens the counterattack, attack and move phases. A true answer means that the turns have already
// been ended and the caller must simply return.
bool EnemyManager::EndTurnsIfPlayerIsOut() {
  const bool isOut = run::PlayerSide().IsPassTillNextTurn() || run::Player().IsDead();
  if (isOut) ResetDecision();
  return isOut;
}

void EnemyManager::CheckMovedPositions() {
  // Compared with where the enemy stood when its turn began, so one that was pushed or carried
  // counts as moved too.
  const auto hasMoved = [](const EnemyClass& enemy) {
    return enemy.saveTurnStartPosition != enemy.position;
  };
  for (const EnemyHandle& handle : Snapshot(hasMoved)) {
    if (EnemyClass* enemy = handle.Alive()) enemy->CheckMovedPosition();
  }
}

void EnemyManager::AttackPass(bool (*takesPart)(const EnemyClass&), bool isCounterAttack) {
  for (const EnemyHandle& handle : Snapshot(takesPart)) {
    if (EnemyClass* enemy = handle.Alive()) enemy->TryAttack(isCounterAttack);
  }
}

// Answers to the player's blows, made by those that WasAttacked has flagged and that still have
// turns left.
void EnemyManager::TurnCounterAttack() {
  if (EndTurnsIfPlayerIsOut()) return;
  CheckMovedPositions();
  AttackPass(
      [](const EnemyClass& e) { return e.isTurnAttackedFromPlayerFlag && e.turnCounter > 0; },
      true);
}

// The second pass is for those whom the first has given a chance, by pushing the player their way.
void EnemyManager::TurnExecuteAttack() {
  if (EndTurnsIfPlayerIsOut()) return;
  CheckMovedPositions();
  // Both passes take their own snapshot. An enemy that attacked in the first fails CanStillAct in
  // the second, so it does not strike twice.
  AttackPass(CanStillAct, false);
  AttackPass(
      [](const EnemyClass& e) { return CanStillAct(e) && !e.isTurnCompletedAttackCheckFlag; },
      false);
}

void EnemyManager::TurnExecuteMove() {
  if (EndTurnsIfPlayerIsOut()) return;
  for (const EnemyHandle& handle : Snapshot(CanStillAct)) {
    if (EnemyClass* enemy = handle.Alive()) enemy->TryMove();
  }
}

// Walks all slots and not the order of turns, since Dead() has already taken the fallen out of
// that. This also makes it harmless that EmptySlot erases from the list during the loop.
void EnemyManager::TurnEnd() {
  for (EnemyClass& enemy : enemyClasses) {
    if (enemy.excelId != 0 && enemy.IsDead()) EmptySlot(enemy);
  }
  CheckMovedPositions();
}

// --- routes ---

// Within a room a route stays in it and goes around the other enemies; any other route knows only
// the ground.
EnemyRoster::GridRule EnemyManager::RouteGrid(WALKFLY walkflyType, POINT start, POINT goal,
                                              bool goalObjectFlag) {
  // Builds the rule that Search asks about each cell. The room is set only if start and goal lie
  // in the same one; otherwise it is null, and the route neither stays inside a room nor minds
  // other enemies.
  const MapManager& map = run::Map();
  const int roomNo = map.mapArray[start].roomNo;
  const MAP::ROOM::DATA* room =
      roomNo != 0 && roomNo == map.mapArray[goal].roomNo ? &map.Room(roomNo) : nullptr;
  const bool isPlayerHere = run::Player().inRoomNo == roomNo;
  // The goal may be a cell that is blocked or taken, and is then opened all the same. Not so if
  // the caller sets the flag or the player stands there; then the goal goes by the common rules.
  const bool opensGoal = !goalObjectFlag && goal != run::Player().position;

  // The rule outlives this call, so the locals are copied into it and only the map is held by
  // reference.
  return [=, this, &map](POINT cell) -> GridData {
    // The walker's own number is on the start cell, which would otherwise count as taken by an
    // enemy.
    if (cell == start || (opensGoal && cell == goal)) return Opened(walkflyType, cell, 1);
    const MAP::FLOOR& ground = map.mapArray[cell];
    if (!IsOpenTo(walkflyType, cell, room)) return {};
    if (!room || ground.enemyNo == 0) return Opened(walkflyType, cell, 1);
    // An occupied cell can be crossed, at a higher cost, if the player is in this room and the one
    // standing there is likely to move on. Otherwise it is a wall.
    return isPlayerHere && MayMakeWay(ground.enemyNo) ? Opened(walkflyType, cell, kOccupiedCost)
                                                      : GridData();
  };
}

// The player's cell is closed to the route, so that it leads around him. It stays open when he is
// the goal himself, or when he stands outside the rooms.
std::vector<POINT> EnemyManager::GeneratePath(WALKFLY walkflyType, const POINT& start,
                                              const POINT& goal, bool goalObjectFlag) {
  const GridRule grid = RouteGrid(walkflyType, start, goal, goalObjectFlag);
  const POINT player = run::Player().position;
  if (run::Player().inRoomNo == 0 || player == goal) return Search(start, goal, grid);
  return Search(start, goal, [&](POINT cell) { return cell == player ? GridData() : grid(cell); });
}

// Keeps its distance from the player where it can. His own cell is closed, and an open cell next
// to him costs 2 more, so a plain one costs 3 instead of 1 and a detour of equal length wins.
std::vector<POINT> EnemyManager::GeneratePathForFeel(WALKFLY walkflyType, const POINT& start,
                                                     const POINT& goal) {
  const GridRule grid = RouteGrid(walkflyType, start, goal, true);
  const POINT player = run::Player().position;
  return Search(start, goal, [&](POINT cell) {
    GridData data = cell == player ? GridData() : grid(cell);
    // A squared distance of up to 2 takes in all eight neighbours: 1 for the straight ones, 1 + 1
    // for the diagonal ones. Closed cells have no directions and need no extra cost.
    if (data.direction != 0 && world::SquaredDistance(cell, player) <= 2) data.cost += 2;
    return data;
  });
}

}  // namespace RogueLib
