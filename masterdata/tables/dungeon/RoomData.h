#pragma once

#include "masterdata/tables/core/Row.h"

namespace Master {

// A room template that floors are built from, in one or more groups.
class RoomData : public RowOf<RoomData> {
 public:
  COLUMN(1, int32_t, GroupId);
  COLUMN(2, std::string, TmxFileName);
  COLUMN(3, int32_t, EnemyLotsCount);
  COLUMN(4, int32_t, ItemLotsCount);
  COLUMN(5, int32_t, TrapLotsCount);
  COLUMN(6, int32_t, Width);
  COLUMN(7, int32_t, Height);
  COLUMN(8, std::string, EventCommand);
  COLUMN(9, int32_t, Direction);  // its doors: 1 north, 2 south, 4 east, 8 west
  COLUMN(10, int32_t, Attribute);
};

}  // namespace Master
