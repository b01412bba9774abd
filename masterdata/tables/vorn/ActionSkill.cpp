#include "masterdata/tables/vorn/ActionSkill.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<ActionSkill>;

RowDict<int32_t, ActionSkill> ActionSkill::Dict;

}  // namespace Master
