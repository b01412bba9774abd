/*
 * Instantiates the row code of ItemName in this one place.
 */
#include "masterdata/tables/dungeon/ItemName.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<ItemName>;

}  // namespace Master
