/*
 * Works out a skill's charge turns and experience need from its row and a level.
 */
#include "masterdata/tables/vorn/ActionSkill.h"

#include <algorithm>

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<ActionSkill>;

RowDict<int32_t, ActionSkill> ActionSkill::Dict;

int32_t ActionSkill::GetTurn(int32_t level) const { return BaseTurn - level + 1; }

int32_t ActionSkill::GetExpMax(int32_t level) const {
  // The floor of 1 keeps the divisor positive at high levels.
  return SkillLevelRate * 10 / std::max(1, GetTurn(level) - SkillLevelRate2);
}

}  // namespace Master
