#include "masterdata/tables/meta/EmeraldShopItem.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<EmeraldShopItem>;

RowDict<std::string, EmeraldShopItem> EmeraldShopItem::Dict;

}  // namespace Master
