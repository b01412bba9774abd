/*
 * Instantiates the shared row code for offers of exchange shops.
 */
#include "masterdata/tables/meta/ExchangeItem.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<ExchangeItem>;

}  // namespace Master
