#include "masterdata/tables/vorn/MonsterLevel.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<MonsterLevel>;

Rows<MonsterLevel> MonsterLevel::List;

}  // namespace Master
