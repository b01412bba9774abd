#pragma once

#include "masterdata/tables/core/Row.h"
#include "masterdata/tables/core/RowDict.h"

namespace Master {

// A bundle that is sold for real money.
class PackItem : public RowOf<PackItem> {
 public:
  COLUMN(1, std::string, Id);
  COLUMN(2, std::string, ProductId);
  COLUMN(3, std::string, Name);
  COLUMN(4, std::string, Image);
  COLUMN(5, int32_t, Price);
  COLUMN(6, std::string, InfoUrl);
  COLUMN(7, std::string, NameZhTw);
  COLUMN(8, std::string, NameEn);

  static RowDict<std::string, PackItem> Dict;
};

}  // namespace Master
