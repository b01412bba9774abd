#pragma once

#include <array>

#include "foundation/json/JsonFwd.h"
#include "masterdata/tables/core/Row.h"
#include "masterdata/tables/core/RowDict.h"

namespace Master {

// A skill that works by itself while its vorn is equipped.
class PassiveSkill : public RowOf<PassiveSkill> {
 public:
  COLUMN(1, int32_t, Id);
  COLUMN(2, std::string, Name);
  COLUMN(3, bool, IsJson);
  COLUMN(4, std::string, Type);
  COLUMN(5, std::string, Param);
  COLUMN(6, int32_t, Pow);
  COLUMN(7, std::string, BurstParam);
  COLUMN(8, int32_t, BurstPow);
  COLUMN(9, int32_t, PvpSoulNo);
  COLUMN(10, std::string, Desc);
  COLUMN(11, std::string, BurstDesc);
  COLUMN(12, std::string, Desc2);
  COLUMN(13, std::string, BurstDesc2);
  COLUMN(14, std::string, Memo1);
  COLUMN(15, std::string, Memo2);
  COLUMN(16, std::string, NameZhTw);
  COLUMN(17, std::string, DescZhTw);
  COLUMN(18, std::string, BurstDescZhTw);
  COLUMN(19, std::string, Desc2ZhTw);
  COLUMN(20, std::string, BurstDesc2ZhTw);
  COLUMN(21, std::string, NameEn);
  COLUMN(22, std::string, DescEn);
  COLUMN(23, std::string, BurstDescEn);
  COLUMN(24, std::string, Desc2En);
  COLUMN(25, std::string, BurstDesc2En);

  // What the skill does at each event of the game, such as "on_kill", when Param or BurstParam says
  // it as a JSON object; none for a plain parameter. The texts are read once, and the object is
  // shared: whoever changes it copies it first.
  const std::shared_ptr<const Json>& ParamWithBurst(bool bursted);

  // For every vorn that has the skill, until the tables are loaded again.
  void SetPow(int32_t value) { Pow = value; }
  void SetBurstPow(int32_t value) { BurstPow = value; }

  static RowDict<int32_t, PassiveSkill> Dict;

 private:
  void updateCache();

  bool isCached_ = false;
  std::array<std::shared_ptr<const Json>, 2> cachedParams_;
};

}  // namespace Master
