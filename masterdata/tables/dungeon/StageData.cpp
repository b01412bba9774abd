/*
 * Parses the option text of a stage and splits BaseName at its commas.
 */
#include "masterdata/tables/dungeon/StageData.h"

#include "engine/system/Error.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonUtil.h"
#include "foundation/text/Text.h"
#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<StageData>;

Json StageData::option_jobject() const {
  // No option reads as an empty object, so the result is an object in either case.
  if (option.empty()) return Json::object();
  Json parsed = MarloxLib::Qs::JsonUtil::Deserialize(option);
  if (!parsed.is_object()) throw engine::Error("the option of a stage is no JSON object");
  return parsed;
}

// Without a comma, find gives npos and substr takes the whole text.
std::string StageData::PrimaryBaseName() const { return BaseName.substr(0, BaseName.find(',')); }

std::optional<std::vector<std::string>> StageData::bgNameList() const {
  const std::vector<std::string_view> names = Split(BaseName, ",");
  if (names.size() < 2) return std::nullopt;
  // The first piece, the room map, is skipped: "a,b,c" gives "b" and "c", copied because the views
  // do not own their text.
  return std::vector<std::string>(names.begin() + 1, names.end());
}

bool StageData::isMultiBaseName() const { return BaseName.find(',') != std::string::npos; }

}  // namespace Master
