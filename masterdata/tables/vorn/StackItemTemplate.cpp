/*
 * Instantiates the row class and defines its table, keyed by int32_t.
 */
#include "masterdata/tables/vorn/StackItemTemplate.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<StackItemTemplate>;

RowDict<int32_t, StackItemTemplate> StackItemTemplate::Dict;

}  // namespace Master
