#pragma once

#include "masterdata/tables/core/Row.h"
#include "masterdata/tables/core/RowDict.h"

namespace Master {

// How an enemy moves when it strikes: which sprites at which distances.
class EnemyAnim : public RowOf<EnemyAnim> {
 public:
  COLUMN(1, int32_t, Id);
  COLUMN(2, int32_t, AttackDistanceId);
  COLUMN(3, int32_t, AttackAnimId);
  COLUMN(4, int32_t, SpecialDistanceId);
  COLUMN(5, int32_t, SpecialAnimId);
  COLUMN(6, float, Duration);
  COLUMN(7, int32_t, HeightOffset);

  static RowDict<int32_t, EnemyAnim> Dict;
};

}  // namespace Master
