#pragma once

#include <memory>
#include <string_view>

#include "foundation/json/JsonFwd.h"
#include "masterdata/tables/core/Row.h"

namespace Master {

// The JSON value in a text column of a row. A text that is none gives none and one line in the log,
// which names the row.
std::shared_ptr<const Json> ParseJsonColumn(const Row& row, std::string_view column);

}  // namespace Master
