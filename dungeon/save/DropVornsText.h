#pragma once

// The vorns that the player has won, as a record has them: a JSON array whose objects use the
// members' own names ("EnemyId"). JsonUtil speaks the server's ("enemy_id") and would read zeros.

#include <string>
#include <string_view>
#include <vector>

#include "dungeon/player/records/DropVorns.h"

namespace RogueLib::LOADSAVE {

std::string DropVornsText(std::vector<MAP::Spawn::DropVorns> drops);
std::vector<MAP::Spawn::DropVorns> ParseDropVorns(std::string_view text);  // throws when malformed

}  // namespace RogueLib::LOADSAVE
