#pragma once

#include "foundation/json/JsonFwd.h"
#include "masterdata/tables/core/Row.h"
#include "masterdata/tables/core/RowDict.h"

namespace Master {

// What a vorn does in a party battle once it is charged.
class PvpSkill : public RowOf<PvpSkill> {
 public:
  COLUMN(1, int32_t, Id);
  COLUMN(2, std::string, Name);
  COLUMN(3, std::string, Param);
  COLUMN(4, int32_t, Charge);
  COLUMN(5, int32_t, ChargeTurn);
  COLUMN(6, std::string, SkillTypeIcon);
  COLUMN(7, std::string, SkillType);
  COLUMN(8, std::string, GiveTarget);
  COLUMN(9, int32_t, GiveAmount);
  COLUMN(10, std::string, Desc);
  COLUMN(11, std::string, Desc2);
  COLUMN(12, std::string, Memo1);
  COLUMN(13, std::string, NameZhTw);
  COLUMN(14, std::string, Desc2ZhTw);
  COLUMN(15, std::string, DescZhTw);
  COLUMN(16, std::string, NameEn);
  COLUMN(17, std::string, Desc2En);
  COLUMN(18, std::string, DescEn);

  // Param as JSON, read once; none when it is empty or no JSON, and then the skill is never ready.
  // Shared: whoever changes it copies it first.
  const std::shared_ptr<const Json>& ParamJson();

  static RowDict<int32_t, PvpSkill> Dict;

 private:
  bool isParsed_ = false;
  std::shared_ptr<const Json> paramJson_;
};

}  // namespace Master
