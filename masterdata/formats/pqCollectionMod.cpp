/*
 * Overwrites text columns of a row in place, found by name, with another column's text or a
 * LookupString result; a missing column or an empty replacement leaves the row unchanged.
 */
#include "masterdata/formats/pqCollectionMod.h"

#include "masterdata/tables/core/ColumnList.h"

void pqCollectionMod::Copy(Master::Row& row, std::string_view toField, std::string_view fromField) {
  std::string* to = row.Columns().FindText(row, toField);
  const std::string* from = row.Columns().FindText(row, fromField);
  if (to && from && !from->empty()) *to = *from;
}

void pqCollectionMod::Replace(Master::Row& row, std::string_view field) const {
  std::string* text = row.Columns().FindText(row, field);
  if (!text) return;
  auto found = LookupString(*text);
  if (found && !found->empty()) *text = std::move(*found);
}
