#pragma once

#include "masterdata/tables/core/Row.h"

namespace Master {

// One step of the player's home level.
class HomeLevel : public RowOf<HomeLevel> {
 public:
  COLUMN(1, int32_t, Level);
  COLUMN(2, int32_t, Exp);
  COLUMN(3, int32_t, StaminaMax);
  COLUMN(4, int32_t, CostMax);
  COLUMN(5, int32_t, ImageBase);
  COLUMN(6, int32_t, ImageObject);

  static Rows<HomeLevel> List;
};

}  // namespace Master
