#pragma once

#include <string>
#include <string_view>

#include "dungeon/core/characters/CharacterData.h"
#include "foundation/collections/OrderedMap.h"

namespace RogueLib {

// What the shared rules ask of an enemy beyond what every character has. Members of a party battle
// are enemies too. ENEMY::DATA derives from this, EnemyClass answers.
class EnemyBase : public CharacterData {
 public:
  int enemyNo = 0;  // its slot in the roster
  ELEMENT::TYPE elementType = ELEMENT::TYPE::NONE;

  CharacterType Type() const final { return CharacterType::Enemy; }
  ELEMENT::TYPE GetElement() const override { return elementType; }

  virtual int CriticalDamageRate() const = 0;  // percent, from its row

  // Driver parameters: the items of one as texts, empty when it lacks the parameter; one as a
  // number, the fallback when it is absent or 0.
  virtual OrderedMap<std::string, std::string> GetDriverParam(std::string_view name) const = 0;
  virtual int GetDriverParamInt(std::string_view name, int fallback) const = 0;

  // A split enemy shares its hit points with the owner of its group.
  virtual bool IsSplitParam() const = 0;
  virtual bool IsSplitOwner() const = 0;

  // Death without a killer.
  virtual void DieMessage() = 0;
  virtual void Die() = 0;

  // Party battles: the party, the vorn's limit breaks, and the tallies of damage dealt and taken.
  virtual int PartyNo() const = 0;
  virtual int LimitBreakCount() const = 0;
  virtual void yoDamageAdd(int value) = 0;
  virtual void hiDamageAdd(int value) = 0;
};

}  // namespace RogueLib
