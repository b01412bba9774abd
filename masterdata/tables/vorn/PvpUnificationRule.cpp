#include "masterdata/tables/vorn/PvpUnificationRule.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<PvpUnificationRule>;

RowDict<int32_t, PvpUnificationRule> PvpUnificationRule::Dict;

}  // namespace Master
