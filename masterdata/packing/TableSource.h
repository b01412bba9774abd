#pragma once

// A table as people write it: an indented text with one block per row, which names only the columns
// that matter. A row begins with its first column; all others are indented below it.
//
//   # Enemies of the first cave.
//   id: 101
//     name_en: Slime
//     hit_point: 12
//     drop_item255: HERB,12
//
// A column of rows gets a block of its own for each of them, or their columns in one line, in the
// order of the table and separated by "|". Lists of numbers are separated by commas; a list of
// texts has one line for each. A long text goes below its column: parameters in braces over as many
// lines as they need, other texts one line of the screen in each line.
//
//   id: 7
//     enemy_sets:
//       total: 100
//       items: 101:1.5 | 60
//     params: {"type": "stair"}
//
// Tables of numbers may name their columns once, and then have one row per line:
//
//   columns: level | exp
//   1 | 0
//   2 | 40
//
// What most rows share stands once, before them, and holds for those that do not say otherwise:
//
//   defaults:
//     agility: 100

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/layout/Outline.h"
#include "masterdata/tables/core/Row.h"

namespace Master {
class Column;
}

namespace Packing {

struct SourceRow {
  std::shared_ptr<Master::Row> row;
  int line;
  // Where each column is given, also those of rows inside the row.
  std::map<std::pair<const Master::Row*, const Master::Column*>, int> columnLines;
};

// `create` makes an empty row of the table. What is wrong is added to the problems, and the row
// goes on without it.
std::vector<SourceRow> ReadTable(std::string_view text, std::shared_ptr<Master::Row> (*create)(),
                                 engine::TextProblems& problems);

class JsonFault : public engine::Error {
 public:
  JsonFault(const std::string& problem, int theLine) : Error(problem), line(theLine) {}

  const int line;  // of the text, counted from 1
};

// Throws a JsonFault for a text that is no JSON, and tells from where on.
void CheckJson(std::string_view text);

}  // namespace Packing
