#pragma once

#include "masterdata/tables/core/Row.h"

namespace Master {

// One kind of trap.
class Trap : public RowOf<Trap> {
 public:
  COLUMN(1, int32_t, Id);
  COLUMN(2, std::string, Name);
  COLUMN(3, std::string, TrapCode);
  COLUMN(4, std::string, DriverName);
  COLUMN(5, std::string, DriverParameter);  // ParseRange of turns or damage, or the JSON of a skill
  COLUMN(6, int32_t, Probability);
  COLUMN(7, std::string, SoundName, "soundName");
  COLUMN(8, std::string, NameZhTw);
  COLUMN(9, std::string, NameEn);
};

}  // namespace Master
