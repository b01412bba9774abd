#pragma once

// Which columns name rows of other tables, room maps or chip lists. The packer refuses content that
// names what is not there; the game would notice only when a player gets to it.

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "masterdata/packing/TableSource.h"

namespace Packing {

struct SourceTable {
  std::string name;  // of the table: "enemy"
  std::string file;  // where its rows stand
  std::vector<SourceRow> rows;
};

// Names that are no rows: "map", "mapchip", "bundle" and so on, each with all that exist.
using OtherNames = std::map<std::string, std::vector<std::string>, std::less<>>;

// What a column of a table names: "enemy", a table or kind of file; empty when it names nothing.
// Columns of rows inside rows are written "enemy_sets/items/id".
std::string NamedBy(std::string_view table, std::string_view column);

// Adds a line "FILE:LINE: column …" for every reference that leads nowhere.
void CheckReferences(const std::vector<SourceTable>& tables, const OtherNames& others,
                     std::vector<std::string>& problems);

}  // namespace Packing
