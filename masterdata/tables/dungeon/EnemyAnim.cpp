#include "masterdata/tables/dungeon/EnemyAnim.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<EnemyAnim>;

RowDict<int32_t, EnemyAnim> EnemyAnim::Dict;

}  // namespace Master
