/*
 * Finds a text column by name through the row's column list and parses it into shared, read-only
 * JSON.
 */
#include "masterdata/tables/vorn/JsonColumn.h"

#include "engine/system/Log.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonUtil.h"
#include "foundation/text/Text.h"
#include "masterdata/tables/core/ColumnList.h"

namespace Master {

std::shared_ptr<const Json> ParseJsonColumn(const Row& row, std::string_view column) {
  const ColumnList& columns = row.Columns();
  const std::string* text = columns.FindText(row, column);
  // Gives null without a line in the log, unlike a text that fails to parse.
  if (!text) return nullptr;
  try {
    return std::make_shared<const Json>(MarloxLib::Qs::JsonUtil::Deserialize(Trim(*text)));
  } catch (const JsonError& error) {
    // A row type without an Id column is still logged, with a blank there.
    const Column* id = columns.Find("Id");
    engine::Log::Error(columns.RowType() + " " + (id ? id->ToText(row) : "") + ", " +
                       std::string(column) + ": " + error.what());
    return nullptr;
  }
}

}  // namespace Master
