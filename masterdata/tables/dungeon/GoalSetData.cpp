/*
 * Instantiates the row code of GoalSetData in this one place.
 */
#include "masterdata/tables/dungeon/GoalSetData.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<GoalSetData>;

}  // namespace Master
