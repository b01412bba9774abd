#pragma once

#include "masterdata/tables/core/Row.h"
#include "masterdata/tables/core/RowDict.h"

namespace Master {

// A skill that the player fires for a vorn.
class ActionSkill : public RowOf<ActionSkill> {
 public:
  COLUMN(1, int32_t, Id);
  COLUMN(2, std::string, Name);
  COLUMN(3, std::string, Param);
  COLUMN(4, std::string, BurstParam);
  COLUMN(5, int32_t, BaseTurn);
  COLUMN(6, int32_t, LevelMax);
  COLUMN(7, int32_t, SkillLevelRate);
  COLUMN(8, int32_t, SkillLevelRate2);
  COLUMN(9, std::string, Desc);
  COLUMN(10, std::string, BurstDesc);
  COLUMN(11, std::string, Desc2);
  COLUMN(12, std::string, BurstDesc2);
  COLUMN(13, std::string, Memo1);
  COLUMN(14, std::string, Memo2);
  COLUMN(15, std::string, NameZhTw);
  COLUMN(16, std::string, DescZhTw);
  COLUMN(17, std::string, BurstDescZhTw);
  COLUMN(18, std::string, Desc2ZhTw);
  COLUMN(19, std::string, BurstDesc2ZhTw);
  COLUMN(20, std::string, NameEn);
  COLUMN(21, std::string, DescEn);
  COLUMN(22, std::string, BurstDescEn);
  COLUMN(23, std::string, Desc2En);
  COLUMN(24, std::string, BurstDesc2En);

  int32_t GetTurn(int32_t level) const;    // to charge; below 0 at levels beyond BaseTurn + 1
  int32_t GetExpMax(int32_t level) const;  // the skill experience that completes a level

  static RowDict<int32_t, ActionSkill> Dict;
};

}  // namespace Master
