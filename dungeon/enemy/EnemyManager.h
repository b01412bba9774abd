#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "dungeon/enemy/EnemyRoster.h"

namespace RogueLib {

// The enemies of the floor and their half of each turn. They act in the order of `actionList`:
// bosses first, the others as they came. Speed decides how often one acts, never when.
class EnemyManager final : public EnemyRoster {
 public:
  EnemyManager();
  static EnemyManager& Instance();  // that of the dungeon's engine; throws while there is none

  std::vector<int> spawnList;            // the rows that may appear on this floor
  std::vector<std::string> rebirthList;  // the same as the sets have them: "id" or "id:rate"
  bool isStateLoadFlag = false;          // the first turn keeps the saved turn counters

  // --- a floor ---
  void Reset();
  void Generate();
  void GenerateFromStateLoad();  // the caller then fills the slots and calls AddActiveList
  void AddSpawnList(int excelId);
  void ClearRebirthList();

  // --- coming and going ---
  bool Create(const POINT& targetpoint, std::shared_ptr<Master::Enemy> excelEnemyData,
              int exclusionEnemyNo);
  bool Rebirth(int enemyNo);  // a living one becomes another kind, with the stats that it has
  bool SpawnRock(const POINT& targetPoint, int targetEnemyNo);
  bool Split(int enemyNo);
  void Dead(int enemyNo) override;
  void AddActiveList(const EnemyClass& enemy);
  void RemoveActiveList(int enemyNo);

  void ConveneEnemy(int x, int y, int distance);
  void RoomWarning(int roomNo);  // all wake up
  void RoomAlarm(int roomNo);    // deep sleep becomes light

  // --- what an enemy carries, and whom it mimics ---
  static void SetEnemydropItemCommonProcessing(EnemyClass& enemyObject,
                                               std::string_view dropItem255);
  static void setEnemydropGoldCommonProcessing(EnemyClass& enemyObject, std::string_view dropGold);
  int GetMimeticEnemyId(int denyId) const;
  void AddVorn(int enemyNo, int level, int plusHp, int plusAttack, int plusDefense);

  // --- questions ---
  int FindEnemyNo(int excelId) const;  // a living one, or 0
  bool IsSpawnBoss() const;
  int GetActionOrder(int enemyNo) const;  // from 1; 0 when it takes no turns
  bool IsDeadTurn(int enemyNo);           // its turn has ended
  bool IsKillEnemyTurn() const { return isKillEnemyTurn_; }
  bool IsAutoTargetReady(int enemyNo);
  static bool IsStatusAilment(int roomNo);

  // --- a turn, in this order. All attack before any moves; none does both ---
  void TurnFirst();
  bool IsEndOfTurn() const;
  void TurnStart(bool turnRecoveryFlag);  // with the flag a full turn, which gives new actions
  void TurnRespawnStageData();
  void TurnRespawnRockInfinity();
  void TurnPlayerAttackDecision() {}
  void TurnCounterAttack();
  bool TurnDecision() { return true; }
  void TurnExecuteAttack();
  void TurnExecuteMove();
  void TurnEnd();
  void ResetDecision();  // nobody has an action left

  std::vector<POINT> GeneratePath(WALKFLY walkflyType, const POINT& start, const POINT& goal,
                                  bool goalObjectFlag) override;
  std::vector<POINT> GeneratePathForFeel(WALKFLY walkflyType, const POINT& start,
                                         const POINT& goal) override;
  bool AreRoutesStale() const override { return isKillEnemyTurn_; }

  static void Register();

 private:
  std::vector<EnemyHandle> Snapshot(bool (*takesPart)(const EnemyClass&) = nullptr) const;
  bool EndTurnsIfPlayerIsOut();
  void CheckMovedPositions();
  void AttackPass(bool (*takesPart)(const EnemyClass&), bool isCounterAttack);
  void Enter(EnemyClass& enemy);
  void AnnounceNewcomer(int enemyNo);
  GridRule RouteGrid(WALKFLY walkflyType, POINT start, POINT goal, bool goalObjectFlag);

  bool isKillEnemyTurn_ = false;  // one has died since the turn began
};

}  // namespace RogueLib
