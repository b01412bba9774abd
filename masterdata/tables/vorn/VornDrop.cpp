/*
 * Instantiates the row class, which has no static table here.
 */
#include "masterdata/tables/vorn/VornDrop.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<VornDrop>;

}  // namespace Master
