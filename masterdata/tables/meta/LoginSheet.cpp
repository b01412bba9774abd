/*
 * Instantiates the row code for login sheets and defines their map by string key.
 */
#include "masterdata/tables/meta/LoginSheet.h"

#include "masterdata/tables/core/DefineRow.h"
#include "masterdata/tables/meta/LoginBonus.h"

namespace Master {

template class RowOf<LoginSheet>;

RowDict<std::string, LoginSheet> LoginSheet::Dict;

}  // namespace Master
