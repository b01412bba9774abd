/*
 * Instantiates the shared row code for the table of ready-made presents.
 */
#include "masterdata/tables/meta/PresentTemplate.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<PresentTemplate>;

}  // namespace Master
