#pragma once

#include <vector>

#include "engine/object/Ref.h"

namespace RogueLib {

class CharacterData;
class EnemyBase;
class FloorMap;
class PartyBattle;
namespace MAP::STAGE {
struct Data;
}

// The battle that is being fought: a dungeon run (RogueEngine) or a party battle (PVPEngine). The
// rules that both share ask here which of them it is; no rule looks at the scene.
class Battle : public engine::Object {
 public:
  // The engine that was made last. Throws while there is none.
  static Battle& Current();
  static bool HasCurrent();

  // The party battle, if it is one; none in the dungeon.
  virtual PartyBattle* AsPartyBattle() { return nullptr; }
  bool IsDungeon() { return AsPartyBattle() == nullptr; }

  virtual FloorMap& Floor() = 0;
  virtual MAP::STAGE::Data& Stage() = 0;
  virtual EnemyBase* Enemy(int enemyNo) = 0;  // by roster number; none for an empty slot

  // Whom the enemies fight: the player, or the member that the acting one has chosen.
  virtual CharacterData& PlayerRole() = 0;

  // The second damage curve. Set from the kind of the area at the start; scripts may change it.
  bool IsRuzUdud2 = false;

 protected:
  Battle();
};

// What the rules of a hit ask of a party battle.
class PartyBattle : public Battle {
 public:
  PartyBattle* AsPartyBattle() final { return this; }

  virtual bool IsSoloDuel() const = 0;  // a stage of the tower, with settings of its own

  virtual int PartyNo(int enemyNo) const = 0;  // 1 or 2; 0 for nobody

  // The members on the field of the party that this one belongs to, fallen ones too, in roster
  // order. Empty for a member that has no party on the field.
  virtual std::vector<EnemyBase*> FieldParty(const EnemyBase& member) const = 0;
  virtual EnemyBase* FindEnemyFromCardId(int cardId) const = 0;
  virtual void CopySplitAll(CharacterData& owner) = 0;  // its status, onto the rest of its group
};

}  // namespace RogueLib
