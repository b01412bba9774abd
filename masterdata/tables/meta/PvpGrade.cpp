#include "masterdata/tables/meta/PvpGrade.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<PvpGrade>;

Rows<PvpGrade> PvpGrade::List;

}  // namespace Master
