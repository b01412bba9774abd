#pragma once

#include "masterdata/tables/core/Row.h"

namespace Master {

// The room maps of a stage.
class MapIndex : public RowOf<MapIndex> {
 public:
  COLUMN(1, int32_t, StageId);
  COLUMN(2, std::vector<std::string>, FilenameList);
};

}  // namespace Master
