#pragma once

#include "masterdata/tables/core/Row.h"
#include "masterdata/tables/meta/PresentCommand.h"

namespace Master {

// A grade of party battles. Everybody names it by its place in List, never by Id.
class PvpGrade : public RowOf<PvpGrade> {
 public:
  COLUMN(1, int32_t, Id);
  COLUMN(2, std::string, Name);
  COLUMN(3, int32_t, Plate);
  COLUMN(4, int32_t, PromotePoint);
  COLUMN(5, int32_t, DepromotePoint);
  COLUMN(6, Nested<PresentCommand>, Reward);
  COLUMN(7, std::string, RewardDesc);
  COLUMN(8, int32_t, MatchingUp);
  COLUMN(9, int32_t, CoinWin);
  COLUMN(10, int32_t, CoinLose);
  COLUMN(11, std::string, NameZhTw);
  COLUMN(12, std::string, NameEn);
  COLUMN(13, std::string, RewardDescZhTw);
  COLUMN(14, std::string, RewardDescEn);

  // The grade of a player. A grade that the table does not have is one without name and bounds, and
  // is logged.
  static const std::shared_ptr<PvpGrade>& At(int32_t grade);

  static Rows<PvpGrade> List;
};

}  // namespace Master
