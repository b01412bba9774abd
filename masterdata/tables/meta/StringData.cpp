/*
 * Instantiates the shared row code for the table of message texts.
 */
#include "masterdata/tables/meta/StringData.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<StringData>;

}  // namespace Master
