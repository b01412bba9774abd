#pragma once

#include "masterdata/tables/core/Row.h"
#include "masterdata/tables/core/RowDict.h"
#include "masterdata/tables/meta/PresentCommand.h"

namespace Master {

// A quest: what it asks for and what it pays.
class QuestTemplate : public RowOf<QuestTemplate> {
 public:
  COLUMN(1, int32_t, Id);
  COLUMN(2, std::string, Kind);
  COLUMN(3, std::string, Title);
  COLUMN(4, std::string, Desc);
  COLUMN(5, std::string, CondStat);
  COLUMN(6, int32_t, CondNum);
  COLUMN(7, int32_t, RequireId);
  COLUMN(8, int32_t, Effect);
  COLUMN(9, std::string, OverrideUrl);
  COLUMN(10, bool, JumpAnytime);
  COLUMN(11, Nested<PresentCommand>, Reward);
  COLUMN(12, std::string, TitleZhTw);
  COLUMN(13, std::string, TitleZhHk);
  COLUMN(14, std::string, DescZhTw);
  COLUMN(15, std::string, DescZhHk);
  COLUMN(16, std::string, TitleEn);
  COLUMN(17, std::string, DescEn);

  std::string KindName() const;  // the caption of its kind, in the player's language

  // The address in the game where the quest is done: its own, or that of the statistic it counts.
  // Empty when neither has one.
  std::string Url() const;

  static RowDict<int32_t, QuestTemplate> Dict;
};

}  // namespace Master
