#pragma once

#include "masterdata/tables/core/Row.h"

namespace Master {

// A name that unidentified items show.
class ItemName : public RowOf<ItemName> {
 public:
  COLUMN(1, int32_t, Id);
  COLUMN(2, std::string, Name);
  COLUMN(3, std::string, NameZhTw);
  COLUMN(4, std::string, NameEn);
};

}  // namespace Master
