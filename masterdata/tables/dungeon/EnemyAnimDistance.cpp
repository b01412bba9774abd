/*
 * Instantiates the row code of EnemyAnimDistance and defines its dictionary, empty until loaded.
 */
#include "masterdata/tables/dungeon/EnemyAnimDistance.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<EnemyAnimDistance>;

RowDict<int32_t, EnemyAnimDistance> EnemyAnimDistance::Dict;

}  // namespace Master
