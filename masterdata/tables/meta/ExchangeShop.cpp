/*
 * Instantiates the shared row code for the table of exchange shops.
 */
#include "masterdata/tables/meta/ExchangeShop.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<ExchangeShop>;

}  // namespace Master
