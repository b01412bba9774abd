/*
 * Instantiates the row code of RoomInfo in this one place.
 */
#include "masterdata/tables/dungeon/RoomInfo.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<RoomInfo>;

}  // namespace Master
