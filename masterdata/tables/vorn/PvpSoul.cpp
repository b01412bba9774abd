/*
 * Splits Param into pairs of key and number and adds them to the caller's map, so that several
 * souls can share one total.
 */
#include "masterdata/tables/vorn/PvpSoul.h"

#include "foundation/text/Text.h"
#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<PvpSoul>;

RowDict<int32_t, PvpSoul> PvpSoul::Dict;

void PvpSoul::AddChangesTo(OrderedMap<std::string, int32_t>& sums) const {
  for (const std::string_view change : Split(Param, ",")) {
    const std::vector<std::string_view> parts = Split(change, ":");
    // "SNEAK" or "A:1:2" is skipped here.
    if (parts.size() != 2) continue;
    if (const auto value = ToInt32(parts[1])) sums[std::string(parts[0])] += *value;
  }
}

}  // namespace Master
