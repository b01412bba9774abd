/*
 * Instantiates the shared row code for the table of sounds.
 */
#include "masterdata/tables/meta/SoundList.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<SoundList>;

}  // namespace Master
