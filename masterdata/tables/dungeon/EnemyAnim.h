#pragma once

#include "masterdata/tables/core/Row.h"
#include "masterdata/tables/core/RowDict.h"

namespace Master {

class EnemyAnimDistance;
class EnemyAnimSprite;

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

  // The rows behind the ids, set when all tables are loaded. An id without a row gets row 0 for the
  // attack and row 10 for the special motion; the tables must have those two.
  std::shared_ptr<EnemyAnimSprite> AttackSprite;
  std::shared_ptr<EnemyAnimSprite> SpecialSprite;
  std::shared_ptr<EnemyAnimDistance> AttackDistance;
  std::shared_ptr<EnemyAnimDistance> SpecialDistance;
  void OnDeserialized();

  static RowDict<int32_t, EnemyAnim> Dict;
};

}  // namespace Master
