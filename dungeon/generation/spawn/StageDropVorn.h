#pragma once

#include <vector>

#include "dungeon/player/records/DropVorns.h"
#include "foundation/json/Members.h"

namespace RogueLib::MAP::Spawn {

// The vorns that the game server lets the enemies of one stage drop.
struct StageDropVorn {
  int StageId = 0;
  std::vector<Spawn::DropVorns> DropVorns;
  JSON_MEMBERS(StageDropVorn, StageId, DropVorns)
};

}  // namespace RogueLib::MAP::Spawn
