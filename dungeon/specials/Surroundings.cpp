/*
 * Gives the current dungeon's area id as text. The dungeon holds its area weakly, so it must be
 * locked before use.
 */
#include "dungeon/specials/Surroundings.h"

#include "masterdata/tables/dungeon/AreaData.h"
#include "masterdata/tables/dungeon/DungeonData.h"

namespace RogueLib::Specials {

std::optional<std::string> AreaKey() {
  const auto& dungeon = run::Map().dungeonData;
  const auto area = dungeon ? dungeon->area.lock() : nullptr;
  return area ? std::optional(std::to_string(area->Id)) : std::nullopt;
}

}  // namespace RogueLib::Specials
