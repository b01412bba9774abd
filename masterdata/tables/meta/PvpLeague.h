#pragma once

#include "masterdata/tables/core/Row.h"
#include "masterdata/tables/core/RowDict.h"

namespace Master {

// A league of a ranking event.
class PvpLeague : public RowOf<PvpLeague> {
 public:
  COLUMN(1, int32_t, Id);
  COLUMN(2, std::string, Name);
  COLUMN(3, std::string, NameZhTw);
  COLUMN(4, std::string, NameEn);

  static RowDict<int32_t, PvpLeague> Dict;
};

}  // namespace Master
