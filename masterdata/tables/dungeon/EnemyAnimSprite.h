#pragma once

#include "masterdata/tables/core/Row.h"
#include "masterdata/tables/core/RowDict.h"

namespace Master {

// The sprites of an enemy's strike, frame by frame.
class EnemyAnimSprite : public RowOf<EnemyAnimSprite> {
 public:
  COLUMN(1, int32_t, Id);
  COLUMN(2, std::vector<std::string>, TableList);

  static RowDict<int32_t, EnemyAnimSprite> Dict;
};

}  // namespace Master
