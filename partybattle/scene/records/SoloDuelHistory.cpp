/*
 * Registers the record types of a tower run and holds the one addition that its counters share,
 * which cannot wrap around.
 */
#include "partybattle/scene/records/SoloDuelHistory.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "foundation/json/RegisterRecord.h"

RecordCache<SoloDuelHistory> SoloDuelHistory::Cache;

std::string SoloDuelHistory::UseItemData::ToString() const {
  return "id:" + std::to_string(StackItemId) + " num:" + std::to_string(StackItemNum);
}

void SoloDuelHistory::Raise(int32_t& count, int64_t by) {
  // The sum is made in 64 bits and only then cut to size: 2147483000 raised by 1000 gives
  // 2147483647, not a negative number. Zero and negative amounts change nothing, so a count never
  // falls here.
  if (by > 0) count = int32_t(std::min<int64_t>(count + by, std::numeric_limits<int32_t>::max()));
}

void SoloDuelHistory::Register() {
  RegisterRecord<UseItemData>("SoloDuelHistory+UseItemData").Constructor<>();
  RegisterRecord<StatsInfoData>("SoloDuelHistory+StatsInfoData").Constructor<>();
  RegisterRecord<SoloDuelHistory>("SoloDuelHistory")
      .Field("Cache", &std::as_const(Cache))
      .Constructor<>()
      .Operations<&SoloDuelHistory::GetId>();
}
