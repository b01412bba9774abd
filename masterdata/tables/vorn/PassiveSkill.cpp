#include "masterdata/tables/vorn/PassiveSkill.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<PassiveSkill>;

RowDict<int32_t, PassiveSkill> PassiveSkill::Dict;

}  // namespace Master
