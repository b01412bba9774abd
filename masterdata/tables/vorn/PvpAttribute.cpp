#include "masterdata/tables/vorn/PvpAttribute.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<PvpAttribute>;

RowDict<std::string, PvpAttribute> PvpAttribute::Dict;

}  // namespace Master
