#pragma once

#include "foundation/collections/OrderedMap.h"
#include "masterdata/tables/core/Row.h"
#include "masterdata/tables/core/RowDict.h"

namespace Master {

// A change that a vorn brings to its party before a party battle.
class PvpSoul : public RowOf<PvpSoul> {
 public:
  COLUMN(1, int32_t, Id);
  COLUMN(2, std::string, Name);
  COLUMN(3, std::string, Param);
  COLUMN(4, std::string, Target);
  COLUMN(5, int32_t, Prob);
  COLUMN(6, bool, IsJewel);
  COLUMN(7, std::string, Desc);
  COLUMN(8, std::string, Desc2);
  COLUMN(9, std::string, GameDesc);
  COLUMN(10, std::string, NameZhTw);
  COLUMN(11, std::string, DescZhTw);
  COLUMN(12, std::string, Desc2ZhTw);
  COLUMN(13, std::string, GameDescZhTw);
  COLUMN(14, std::string, NameEn);
  COLUMN(15, std::string, DescEn);
  COLUMN(16, std::string, Desc2En);
  COLUMN(17, std::string, GameDescEn);

  // Adds the changes that Param lists, "ATTACK_UP:10,SNEAK:1" and the like, key by key. What has
  // another form is passed over.
  void AddChangesTo(OrderedMap<std::string, int32_t>& sums) const;

  // For every vorn that has the soul, until the tables are loaded again.
  void SetTarget(std::string value) { Target = std::move(value); }

  static RowDict<int32_t, PvpSoul> Dict;
};

}  // namespace Master
