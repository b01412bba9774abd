/*
 * Instantiates the row code for bundles and defines their map.
 */
#include "masterdata/tables/meta/PackItem.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<PackItem>;

RowDict<std::string, PackItem> PackItem::Dict;

}  // namespace Master
