/*
 * Instantiates the row code of RoomData in this one place.
 */
#include "masterdata/tables/dungeon/RoomData.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<RoomData>;

}  // namespace Master
