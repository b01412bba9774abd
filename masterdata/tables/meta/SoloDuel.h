#pragma once

#include "masterdata/tables/core/Row.h"

namespace Master {

// An opponent on a stage of the tower.
class SoloDuel : public RowOf<SoloDuel> {
 public:
  COLUMN(1, int32_t, StageId);
  COLUMN(2, int32_t, EnemyNo);
  COLUMN(3, int32_t, Level);
  COLUMN(4, int32_t, VornId);
  COLUMN(5, int32_t, Hp);
  COLUMN(6, int32_t, Attack);
  COLUMN(7, int32_t, Defense);
  COLUMN(8, int32_t, Exp);

  static Rows<SoloDuel> List;
};

}  // namespace Master
