#pragma once

#include "masterdata/tables/core/Row.h"

namespace Master {

// One step of the level curve of all vorns.
class MonsterLevel : public RowOf<MonsterLevel> {
 public:
  COLUMN(1, int32_t, Level);
  COLUMN(2, int32_t, Exp);
  COLUMN(3, int32_t, Dummy);

  static Rows<MonsterLevel> List;
};

}  // namespace Master
