#include "masterdata/tables/vorn/LimitBreakType.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<LimitBreakType>;

RowDict<std::string, LimitBreakType> LimitBreakType::Dict;

}  // namespace Master
