#pragma once

#include "masterdata/tables/core/Row.h"

namespace Master {

// What the goals of a floor do: entry k - 1 serves the goals of type k.
class GoalSetData : public RowOf<GoalSetData> {
 public:
  COLUMN(1, int32_t, Id);
  COLUMN(2, std::vector<std::string>, ParamsList);
};

}  // namespace Master
