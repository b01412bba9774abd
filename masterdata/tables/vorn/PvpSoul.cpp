#include "masterdata/tables/vorn/PvpSoul.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<PvpSoul>;

RowDict<int32_t, PvpSoul> PvpSoul::Dict;

}  // namespace Master
