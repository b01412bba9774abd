/*
 * Instantiates the shared row code for stage sets and their nested lists.
 */
#include "masterdata/tables/dungeon/StageSetData.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<StageSetData>;
template class RowOf<StageSetItem>;
template class RowOf<StageSetList>;

}  // namespace Master
