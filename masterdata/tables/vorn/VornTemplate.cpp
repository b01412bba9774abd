#include "masterdata/tables/vorn/VornTemplate.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<VornTemplate>;
template class RowOf<VornTemplate::Types::StackItemBonusEntry>;
template class RowOf<VornTemplate::Types::DropStackItemBonusEntry>;
template class RowOf<VornTemplate::Types::StackItemBonus>;

RowDict<int32_t, VornTemplate> VornTemplate::Dict;

}  // namespace Master
