/*
 * Instantiates the row code for leagues and defines their map.
 */
#include "masterdata/tables/meta/PvpLeague.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<PvpLeague>;

RowDict<int32_t, PvpLeague> PvpLeague::Dict;

}  // namespace Master
