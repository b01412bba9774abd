#include "masterdata/tables/dungeon/StageData.h"

#include "engine/system/Error.h"
#include "foundation/json/Json.h"
#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<StageData>;

Json StageData::option_jobject() const {
  if (option.empty()) return Json::object();
  Json parsed = Json::parse(option);
  if (!parsed.is_object()) throw engine::Error("the option of a stage is no JSON object");
  return parsed;
}

std::string StageData::PrimaryBaseName() const { return BaseName.substr(0, BaseName.find(',')); }

std::optional<std::vector<std::string>> StageData::bgNameList() const {
  if (!isMultiBaseName()) return std::nullopt;
  std::vector<std::string> names;
  for (size_t comma = BaseName.find(','); comma != std::string::npos;) {
    const size_t next = BaseName.find(',', comma + 1);
    names.push_back(
        BaseName.substr(comma + 1, next == std::string::npos ? next : next - comma - 1));
    comma = next;
  }
  return names;
}

bool StageData::isMultiBaseName() const { return BaseName.find(',') != std::string::npos; }

}  // namespace Master
