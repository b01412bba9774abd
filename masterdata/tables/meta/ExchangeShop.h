#pragma once

#include "masterdata/tables/core/Row.h"

namespace Master {

// A shop where items are exchanged.
class ExchangeShop : public RowOf<ExchangeShop> {
 public:
  COLUMN(1, int32_t, Id);
  COLUMN(2, int32_t, Season);
  COLUMN(3, std::string, Name);
  COLUMN(4, int32_t, StackItemId);
  COLUMN(5, std::string, Desc);
  COLUMN(6, std::string, Option);
};

}  // namespace Master
