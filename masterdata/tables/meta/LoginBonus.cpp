/*
 * Instantiates the row code for login bonuses and defines their list.
 */
#include "masterdata/tables/meta/LoginBonus.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<LoginBonus>;

Rows<LoginBonus> LoginBonus::List;

}  // namespace Master
