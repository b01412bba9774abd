#include "masterdata/tables/vorn/ArmamentTemplate.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<ArmamentTemplate>;

RowDict<int32_t, ArmamentTemplate> ArmamentTemplate::Dict;

}  // namespace Master
