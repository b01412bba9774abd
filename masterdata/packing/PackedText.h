#pragma once

#include <optional>
#include <ostream>
#include <string>
#include <string_view>

#include "engine/system/Files.h"

namespace Packing {

// Prints a packed table or room map, also one that another tool made: one JSON object per row and
// line, with the names of the columns and only those that are set. The file's name tells the table.
// With an id, only the row that has it. Throws for what is no such file, or has no such row.
void ShowPacked(const engine::Path& file, const std::optional<std::string>& id,
                std::ostream& output);

// Prints the columns of a table, each with its kind and what it names. Throws for an unknown table.
void ShowColumns(std::string_view table, std::ostream& output);

}  // namespace Packing
