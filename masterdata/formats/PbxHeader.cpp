/*
 * Instantiates the row code for the header of indexed files and its index entries.
 */
#include "masterdata/formats/PbxHeader.h"

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<PbxHeader>;
template class RowOf<PbxHeader::Types::IntIndexEntry>;
template class RowOf<PbxHeader::Types::StringIndexEntry>;

}  // namespace Master
