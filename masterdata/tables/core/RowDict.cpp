/*
 * Builds the error texts for RowDict's duplicate and missing ids, taking the name of the row type
 * from a row's columns.
 */
#include "masterdata/tables/core/RowDict.h"

#include "engine/system/Error.h"
#include "masterdata/tables/core/ColumnList.h"

namespace Master {

void ThrowTwoRows(const Row& row, const std::string& id) {
  throw engine::Error("Two rows of " + row.Columns().RowType() + " have the id " + id);
}

void ThrowNoRow(const Row& prototype, const std::string& id) {
  throw engine::Error("No row of " + prototype.Columns().RowType() + " has the id " + id);
}

}  // namespace Master
