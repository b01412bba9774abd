#pragma once

#include "masterdata/tables/core/Row.h"
#include "masterdata/tables/core/RowDict.h"

namespace Master {

class LoginBonus;

// A sheet of login bonuses.
class LoginSheet : public RowOf<LoginSheet> {
 public:
  COLUMN(1, std::string, Id);
  COLUMN(2, std::string, Name);
  COLUMN(3, int32_t, Order);
  COLUMN(4, std::string, DisabledAt);
  COLUMN(5, std::string, NameZhTw);
  COLUMN(6, std::string, NameZhHk);
  COLUMN(7, std::string, NameEn);

  Rows<LoginBonus> Bonuses;  // filled when all tables are read
  static RowDict<std::string, LoginSheet> Dict;
};

}  // namespace Master
