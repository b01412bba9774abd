/*
 * Instantiates the shared row code for the table of traps.
 */
#include "masterdata/tables/dungeon/Trap.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<Trap>;

}  // namespace Master
