#include "masterdata/tables/meta/PresentCommand.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<PresentCommand>;
template class RowOf<PresentCommand::Types::StackItem>;
template class RowOf<PresentCommand::Types::Vorn>;
template class RowOf<PresentCommand::Types::Armament>;

}  // namespace Master
