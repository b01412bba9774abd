#pragma once

#include "masterdata/tables/core/Row.h"
#include "masterdata/tables/core/RowDict.h"

namespace Master {

// A soul for parties whose members have something in common.
class PvpUnificationRule : public RowOf<PvpUnificationRule> {
 public:
  COLUMN(1, int32_t, Id);
  COLUMN(2, std::string, Name);
  COLUMN(3, std::string, Cond);
  COLUMN(4, int32_t, PvpSoulNo);
  COLUMN(5, std::string, Effect);
  COLUMN(6, int32_t, OverrideId);
  COLUMN(7, bool, Anywhere);
  COLUMN(8, std::string, NameZhTw);
  COLUMN(9, std::string, NameEn);

  // What all members of the party must have in common, by Cond: "PROPERTY:FIRE", "driverParam:FLY"
  // or "raceType:dragon". Any other text asks for nothing.
  enum class Trait { None, Property, DriverParam, RaceType };
  struct Condition {
    Trait trait = Trait::None;
    std::string word;
  };
  Condition ParseCond() const;

  // The rules out of a list of ids such as "3, 12", the highest id first.
  static Rows<PvpUnificationRule> Enabled(std::string_view ids);

  static RowDict<int32_t, PvpUnificationRule> Dict;
};

}  // namespace Master
