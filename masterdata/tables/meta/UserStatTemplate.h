/*
 * Declares the row of a statistic and two maps to find it by.
 */
#pragma once

#include "masterdata/tables/core/Row.h"
#include "masterdata/tables/core/RowDict.h"

namespace Master {

// Something that the server counts for each player.
class UserStatTemplate : public RowOf<UserStatTemplate> {
 public:
  COLUMN(1, int32_t, Id);
  COLUMN(2, std::string, Name);
  COLUMN(3, std::string, Desc);
  // QuestTemplate::Url falls back on this when the quest has no OverrideUrl.
  COLUMN(4, std::string, Url);
  COLUMN(5, std::string, DescZhTw);
  COLUMN(6, std::string, DescZhHk);
  COLUMN(7, std::string, DescEn);

  // A quest's CondStat is looked up here.
  static RowDict<std::string, UserStatTemplate> DictByName;
  static RowDict<int32_t, UserStatTemplate> Dict;
};

}  // namespace Master
