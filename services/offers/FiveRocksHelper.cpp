/*
 * Turns an emerald balance into the label of a range and reports it as the player's cohort.
 */
#include "services/offers/FiveRocksHelper.h"

#include <algorithm>

#include "engine/device/Devices.h"

void FiveRocksHelper::Emerald(int32_t count) {
  static constexpr int32_t kTable[] = {0, 1, 5, 10, 20, 30, 50, 100, 200, 500, INT32_MAX};
  engine::Devices::Get().offers->SetCohort(EMERALD, convString(kTable, count));
}

std::string FiveRocksHelper::convString(std::span<const int32_t> table, int32_t count) {
  // The first value not below the count ends the range: 7 stops at 10, and the 5 before it gives
  // "6~10"; 0 stops at the first value, giving "0".
  const auto upper = std::ranges::lower_bound(table, count);
  if (upper == table.end()) return {};
  const std::string last = *upper == INT32_MAX ? "" : std::to_string(*upper);
  return upper == table.begin() ? last : std::to_string(upper[-1] + 1) + "~" + last;
}
