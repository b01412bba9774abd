#include "masterdata/tables/dungeon/Enemy.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<Enemy>;

}  // namespace Master
