#include "masterdata/tables/meta/QuestTemplate.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<QuestTemplate>;

RowDict<int32_t, QuestTemplate> QuestTemplate::Dict;

}  // namespace Master
