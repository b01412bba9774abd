#pragma once

#include "masterdata/tables/core/Row.h"

namespace Master {

// What a room map is like, without reading it. The loader copies it to the templates.
class RoomInfo : public RowOf<RoomInfo> {
 public:
  COLUMN(1, std::string, Id);
  COLUMN(2, int32_t, Width);
  COLUMN(3, int32_t, Height);
  COLUMN(4, int32_t, Attribute);
  COLUMN(5, int32_t, Direction);  // as in RoomData
};

}  // namespace Master
