/*
 * Instantiates the row code of ItemNameDict and of both row types nested in it.
 */
#include "masterdata/tables/dungeon/ItemNameDict.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<ItemNameDict>;
template class RowOf<ItemNameDict::Types::List>;
template class RowOf<ItemNameDict::Types::DictEntry>;

}  // namespace Master
