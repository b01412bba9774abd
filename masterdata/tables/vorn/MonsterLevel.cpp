/*
 * Converts between levels and total experience by the rows of List, whose index is the level.
 */
#include "masterdata/tables/vorn/MonsterLevel.h"

#include <algorithm>

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<MonsterLevel>;

Rows<MonsterLevel> MonsterLevel::List;

int32_t MonsterLevel::ExpOfLevel(int32_t level) {
  constexpr int32_t kNever = 99999999;
  return level >= 0 && static_cast<size_t>(level) < List.size() ? List[level]->ExpTotal : kNever;
}

int32_t MonsterLevel::LevelOfExp(int32_t exp) {
  // With totals 0, 10 and 30, 15 reaches two rows, so the level is 1.
  const auto reached = std::ranges::count_if(
      List, [exp](const std::shared_ptr<MonsterLevel>& level) { return level->ExpTotal <= exp; });
  return static_cast<int32_t>(reached) - 1;
}

}  // namespace Master
