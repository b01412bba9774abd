/*
 * Stands in for a party battle: lookups are answered from a list of characters that the test
 * fills, while the roster and new monsters come from the test run. Other events of a battle do
 * nothing or get a fixed answer. It keeps only a reference to the run and pointers to the members,
 * so these must outlive it.
 */
#pragma once

#include <vector>

#include "tests/dungeon/support/TestRun.h"

namespace RogueLib {

// A party battle whose members are those that a test puts on the field.
class PartyDouble : public PartyBattle {
 public:
  // Takes the place of the dungeon, on its floor.
  explicit PartyDouble(TestRun& run) : PartyBattle(run.map), run_(run) {}

  std::vector<EnemyClass*> field;
  bool isSoloDuel = false;

  EnemyRoster& Roster() override { return run_.enemies; }
  // The first member counts as the player, so field must not be empty here.
  CharacterData& PlayerRole() override { return *field.front(); }
  bool IsSoloDuel() const override { return isSoloDuel; }
  int PartyNo(int enemyNo) const override {
    const EnemyClass* member = Find(enemyNo);
    // A number that nobody has gives party 0, just like a member whose partyNo is 0.
    return member ? member->pvpData.partyNo : 0;
  }
  std::vector<EnemyClass*> FindInParty(int partyNo) const override {
    std::vector<EnemyClass*> members;
    for (EnemyClass* member : field) {
      if (member->pvpData.partyNo == partyNo) members.push_back(member);
    }
    return members;
  }
  EnemyClass* FindPosition(const POINT&) const override { return nullptr; }
  // The card id is looked up as an enemyNo.
  EnemyClass* FindEnemyFromCardId(int cardId) const override { return Find(cardId); }
  void GenerateFixedEnemy() override {}
  bool CreateMonster(const POINT& cell, const std::shared_ptr<Master::Enemy>& row) override {
    return run_.enemies.Create(cell, row, 0);
  }
  bool IsEndGame() const override { return false; }
  bool IfDefenseCriticalHit(EnemyClass&, int) override { return false; }
  void KilledEnemy(int) override {}
  bool StartOverKill(EnemyClass&) override { return false; }
  void CountReadySkill(int, int) override {}
  void CopySplitAll(CharacterData& owner) override {
    for (EnemyClass* member : field) {
      // The owner is left out so that it is not copied onto itself.
      if (member->IsSplitParam() && member != &owner) member->CopyStatus(owner);
    }
  }

 private:
  EnemyClass* Find(int number) const {
    for (EnemyClass* member : field) {
      if (member->enemyNo == number) return member;
    }
    return nullptr;
  }

  TestRun& run_;
};

}  // namespace RogueLib
