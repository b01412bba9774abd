#pragma once

#include "foundation/json/Members.h"

namespace RogueLib::MAP::Spawn {

// A vorn that may drop in a run, or has dropped.
struct DropVorns {
  int EnemyId = 0;  // of one that has dropped, its card
  int Level = 0;
  int PlusHp = 0;
  int PlusAttack = 0;
  int PlusDefense = 0;
  JSON_MEMBERS(DropVorns, EnemyId, Level, PlusHp, PlusAttack, PlusDefense)
};

}  // namespace RogueLib::MAP::Spawn
