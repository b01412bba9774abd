/*
 * Keeps the quests by number and works out their caption and address.
 */
#include "masterdata/tables/meta/QuestTemplate.h"

#include "foundation/text/Text.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/tables/core/DefineRow.h"
#include "masterdata/tables/meta/UserStatTemplate.h"

namespace Master {

template class RowOf<QuestTemplate>;

RowDict<int32_t, QuestTemplate> QuestTemplate::Dict;

std::string QuestTemplate::KindName() const {
  // A Kind of "daily" asks for "System:QUEST_KIND_DAILY".
  return StringManager::GetString("System:QUEST_KIND_" + AsciiUpper(Kind));
}

std::string QuestTemplate::Url() const {
  if (!OverrideUrl.empty()) return OverrideUrl;
  // CondStat is matched against the map with string keys, not the one with numbers.
  const auto statistic = UserStatTemplate::DictByName.Find(CondStat);
  return statistic ? statistic->Url : "";
}

}  // namespace Master
