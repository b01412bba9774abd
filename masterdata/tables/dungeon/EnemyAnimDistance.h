#pragma once

#include "masterdata/tables/core/Row.h"
#include "masterdata/tables/core/RowDict.h"

namespace Master {

// How far an enemy leaps, frame by frame.
class EnemyAnimDistance : public RowOf<EnemyAnimDistance> {
 public:
  COLUMN(1, int32_t, Id);
  COLUMN(2, std::vector<int32_t>, TableList);

  static RowDict<int32_t, EnemyAnimDistance> Dict;
};

}  // namespace Master
