/*
 * Declares the row of one offer, which names its shop by id.
 */
#pragma once

#include "masterdata/tables/core/Row.h"

namespace Master {

// Something that an exchange shop offers.
class ExchangeItem : public RowOf<ExchangeItem> {
 public:
  COLUMN(1, int32_t, Id);
  COLUMN(2, int32_t, ExchangeShopId);
  COLUMN(3, std::string, Name);
  COLUMN(4, std::string, Image);
  // Held as plain text, where LoginBonus nests a PresentCommand in its column.
  COLUMN(5, std::string, Action);
  COLUMN(6, int32_t, Price);
  COLUMN(7, int32_t, Limit);
  COLUMN(8, std::string, NameZhTw);
  COLUMN(9, std::string, NameEn);
};

}  // namespace Master
