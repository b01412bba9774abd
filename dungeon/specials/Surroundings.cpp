#include "dungeon/specials/Surroundings.h"

#include <cmath>

#include "masterdata/tables/dungeon/AreaData.h"
#include "masterdata/tables/dungeon/DungeonData.h"

namespace RogueLib::Specials {

std::optional<std::string> AreaKey() {
  const auto& dungeon = Floor().dungeonData;
  const auto area = dungeon ? dungeon->area.lock() : nullptr;
  return area ? std::optional(std::to_string(area->Id)) : std::nullopt;
}

int Truncated(float value) {
  if (std::isnan(value)) return 0;
  return Narrowed(static_cast<int64_t>(std::clamp(value, -0x1p40f, 0x1p40f)));
}

}  // namespace RogueLib::Specials
