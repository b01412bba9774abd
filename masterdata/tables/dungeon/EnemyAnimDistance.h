#pragma once

#include "masterdata/tables/core/Row.h"
#include "masterdata/tables/core/RowDict.h"

namespace Master {

// How far an enemy leaps, frame by frame.
class EnemyAnimDistance : public RowOf<EnemyAnimDistance> {
 public:
  COLUMN(1, int32_t, Id);
  COLUMN(2, std::vector<int32_t>, TableList);

  // 0 beyond the last frame: the sprites may last longer.
  int32_t GetTable(size_t frame) const { return frame < TableList.size() ? TableList[frame] : 0; }

  static RowDict<int32_t, EnemyAnimDistance> Dict;
};

}  // namespace Master
