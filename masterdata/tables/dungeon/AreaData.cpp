/*
 * Instantiates the row code of AreaData, with DungeonData a complete type.
 */
#include "masterdata/tables/dungeon/AreaData.h"

#include "masterdata/tables/core/DefineRow.h"
#include "masterdata/tables/dungeon/DungeonData.h"

namespace Master {

template class RowOf<AreaData>;

}  // namespace Master
