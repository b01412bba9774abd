/*
 * Instantiates the row code for tower opponents and defines their list.
 */
#include "masterdata/tables/meta/SoloDuel.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<SoloDuel>;

Rows<SoloDuel> SoloDuel::List;

}  // namespace Master
