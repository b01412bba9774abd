#pragma once

#include "masterdata/tables/core/Row.h"

namespace Master {

// One step of the level curve of all vorns. The first row is level 0.
class MonsterLevel : public RowOf<MonsterLevel> {
 public:
  COLUMN(1, int32_t, Level);
  COLUMN(2, int32_t, Exp);
  COLUMN(3, int32_t, Dummy);

  int32_t ExpTotal = 0;  // of this and all lower levels; set when the table is loaded

  // The experience at which a level starts. Beyond the table it is more than a vorn can have.
  static int32_t ExpOfLevel(int32_t level);
  static int32_t LevelOfExp(int32_t exp);  // -1 below the first row

  static Rows<MonsterLevel> List;
};

}  // namespace Master
