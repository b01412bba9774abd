/*
 * Instantiates the row code of MapIndex in this one place.
 */
#include "masterdata/tables/dungeon/MapIndex.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<MapIndex>;

}  // namespace Master
