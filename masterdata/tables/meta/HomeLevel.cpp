/*
 * Instantiates the row code for home levels and defines their list.
 */
#include "masterdata/tables/meta/HomeLevel.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<HomeLevel>;

Rows<HomeLevel> HomeLevel::List;

}  // namespace Master
