#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "dungeon/enemy/EnemyRoster.h"

namespace RogueLib {

// The members of a party battle: first the monsters of the stage, which are in `actionList` and
// never act, then the vorns. One member acts at a time. The dead keep their slots and tallies.
class PVPEnemyManager final : public EnemyRoster {
 public:
  PVPEnemyManager();
  static PVPEnemyManager& Instance();

  int targetPlayNo = 0;     // the acting member
  int nowTurnEnemyNo = -1;  // the one whose turn began last

  void Reset();
  void GenerateFixedEnemy();
  bool Create(const POINT& targetpoint, std::shared_ptr<Master::Enemy> row);
  // Its number; 0, with a line in the log, when it cannot take part. It is not on the field yet.
  int Generate(const std::shared_ptr<MonsterVorn>& vorn, int partyNo, bool isLeader,
               bool isOutside);
  static int SpawnHitPoint(const MonsterVorn& vorn);
  void SetPosition(int enemyNo, POINT position);
  void SetHitPoint(int enemyNo, int hp);
  void Dead(int enemyNo) override;

  EnemyClass& FindEnemy(int enemyNo);  // for no member the empty slot 0, which counts as dead
  EnemyClass& Acting() { return FindEnemy(targetPlayNo); }
  static CharacterData& PlayerData();
  std::vector<EnemyClass*> FindAllEnemy();  // the dead too, as in all of these
  EnemyClass* PVP_FindEnemyFromVornId(int64_t vornId);
  EnemyClass* PVP_FindEnemyFromCardId(int64_t cardId);
  EnemyClass* FindEnemyForType(std::string_view typeName);

  // --- a new turn, for all ---
  void TurnRecovery();
  void TurnSkillCharge();

  // --- an action, in this order ---
  void TurnStart(bool turnRecoveryFlag);  // without the flag: the same member again
  std::vector<bool> CoverTurnStart(int turnPartyNo);
  std::vector<bool> IsBootCover(int turnPartyNo);
  std::vector<int> CoverEnemyNo(int turnPartyNo) const;
  void BootCover(int enemyNo);  // if it has decided to
  bool TurnDecision() { return !Acting().IsDead(); }
  void TurnExecuteAttack();
  void TurnExecuteMove();
  void TurnEnd();
  bool IsEndOfTurn() { return Acting().IsDead() || Acting().turnCounter < 1; }
  void CheckMovedPosition();

  std::vector<POINT> GeneratePath(WALKFLY walkflyType, const POINT& start, const POINT& goal,
                                  bool goalObjectFlag) override;
  std::vector<POINT> GeneratePathForFeel(WALKFLY walkflyType, const POINT& start,
                                         const POINT& goal) override;
  bool AreRoutesStale() const override { return true; }

  static void Register();

 private:
  static void Build(EnemyClass& member, std::shared_ptr<Master::Enemy> row);
};

}  // namespace RogueLib
