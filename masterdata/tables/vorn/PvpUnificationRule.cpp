/*
 * Reads a rule's condition from its text and turns a list of ids into the rules that the table
 * has.
 */
#include "masterdata/tables/vorn/PvpUnificationRule.h"

#include <set>

#include "foundation/text/Text.h"
#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<PvpUnificationRule>;

RowDict<int32_t, PvpUnificationRule> PvpUnificationRule::Dict;

PvpUnificationRule::Condition PvpUnificationRule::ParseCond() const {
  constexpr std::pair<std::string_view, Trait> kTraits[] = {
      {"PROPERTY", Trait::Property},
      {"driverParam", Trait::DriverParam},
      {"raceType", Trait::RaceType},
  };
  const std::vector<std::string_view> parts = Split(Cond, ":");
  for (const auto& [word, trait] : kTraits) {
    // "PROPERTY:FIRE" gives Property with "FIRE"; the word before the colon must match exactly.
    if (parts.size() == 2 && parts[0] == word) return {trait, std::string(parts[1])};
  }
  return {};
}

Rows<PvpUnificationRule> PvpUnificationRule::Enabled(std::string_view ids) {
  // Sorts from high to low and drops repeats: "3,12,3" gives 12, then 3.
  std::set<int32_t, std::greater<>> enabled;
  for (const std::string_view text : Split(ids, ",")) {
    if (const auto id = ToInt32(text)) enabled.insert(*id);
  }

  Rows<PvpUnificationRule> rules;
  for (const int32_t id : enabled) {
    // An id without a row is left out.
    if (auto rule = Dict.Find(id)) rules.push_back(std::move(rule));
  }
  return rules;
}

}  // namespace Master
