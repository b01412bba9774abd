#include "masterdata/tables/vorn/PvpSkill.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<PvpSkill>;

RowDict<int32_t, PvpSkill> PvpSkill::Dict;

}  // namespace Master
