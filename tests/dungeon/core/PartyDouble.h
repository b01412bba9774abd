#pragma once

#include <vector>

#include "tests/dungeon/core/Doubles.h"

namespace RogueLib {

// A party battle whose members are those that a test puts on the field.
class PartyDouble : public PartyBattle {
 public:
  Calls calls;
  FloorDouble map{calls};
  MAP::STAGE::Data stage;
  std::vector<EnemyBase*> field;
  bool isSoloDuel = false;

  FloorMap& Floor() override { return map; }
  MAP::STAGE::Data& Stage() override { return stage; }
  EnemyBase* Enemy(int enemyNo) override { return Find(enemyNo); }
  CharacterData& PlayerRole() override { return *field.front(); }
  bool IsSoloDuel() const override { return isSoloDuel; }
  int PartyNo(int enemyNo) const override {
    const EnemyBase* member = Find(enemyNo);
    return member ? member->PartyNo() : 0;
  }
  std::vector<EnemyBase*> FindInParty(int partyNo) const override {
    std::vector<EnemyBase*> members;
    for (EnemyBase* member : field) {
      if (member->PartyNo() == partyNo) members.push_back(member);
    }
    return members;
  }
  EnemyBase* FindPosition(const POINT&) const override { return nullptr; }
  EnemyBase* FindEnemyFromCardId(int cardId) const override { return Find(cardId); }
  bool IsEndGame() const override { return false; }
  bool IfDefenseCriticalHit(EnemyBase&, int) override { return false; }
  void KilledEnemy(int) override {}
  void CopySplitAll(CharacterData& owner) override {
    for (EnemyBase* member : field) {
      if (member->IsSplitParam() && member != &owner) member->CopyStatus(owner);
    }
  }

 private:
  EnemyBase* Find(int number) const {
    for (EnemyBase* member : field) {
      if (member->enemyNo == number) return member;
    }
    return nullptr;
  }
};

}  // namespace RogueLib
