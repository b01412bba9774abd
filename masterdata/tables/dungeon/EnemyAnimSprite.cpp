/*
 * Instantiates the row code of EnemyAnimSprite and defines its dictionary, empty until loaded.
 */
#include "masterdata/tables/dungeon/EnemyAnimSprite.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<EnemyAnimSprite>;

RowDict<int32_t, EnemyAnimSprite> EnemyAnimSprite::Dict;

}  // namespace Master
