#pragma once

#include "masterdata/tables/core/Row.h"
#include "masterdata/tables/meta/PresentCommand.h"

namespace Master {

// One day on a sheet of login bonuses.
class LoginBonus : public RowOf<LoginBonus> {
 public:
  COLUMN(1, int32_t, Id);
  COLUMN(2, std::string, SheetId);
  COLUMN(3, std::string, Message, "message_");
  COLUMN(4, Nested<PresentCommand>, Action);

  static Rows<LoginBonus> List;
};

}  // namespace Master
