#pragma once

#include "dungeon/core/damage/DamageInfo.h"

namespace RogueLib {

class EnemyClass;
class PartyBattle;

// What party battles multiply a hit by: settings by how the elements stand to each other, and the
// bonuses that a member has in certain areas and dungeons or beside the owner of a split group.
class PartyBattleAmplifier {
 public:
  static float Element(const PartyBattle& battle, ELEMENT::TYPE from, ELEMENT::TYPE to,
                       float fallback);

  // Changes the factor of a hit that has its element's factor already.
  static void Apply(PartyBattle& battle, const EnemyClass& from, const EnemyClass& to,
                    DamageInfo& hit);
};

}  // namespace RogueLib
