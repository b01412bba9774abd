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
  int copies = 0;

  FloorMap& Floor() override { return map; }
  MAP::STAGE::Data& Stage() override { return stage; }
  EnemyBase* Enemy(int enemyNo) override { return Find(enemyNo); }
  CharacterData& PlayerRole() override { return *field.front(); }
  bool IsSoloDuel() const override { return isSoloDuel; }
  int PartyNo(int enemyNo) const override {
    const EnemyBase* member = Find(enemyNo);
    return member ? member->PartyNo() : 0;
  }
  std::vector<EnemyBase*> FieldParty(const EnemyBase&) const override { return field; }
  EnemyBase* FindEnemyFromCardId(int cardId) const override { return Find(cardId); }
  void CopySplitAll(CharacterData&) override { ++copies; }

 private:
  EnemyBase* Find(int number) const {
    for (EnemyBase* member : field) {
      if (member->enemyNo == number) return member;
    }
    return nullptr;
  }
};

}  // namespace RogueLib
