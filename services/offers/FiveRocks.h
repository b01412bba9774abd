#pragma once

#include <cstdint>
#include <string_view>

// What the player does, for the statistics of the offer service.
class FiveRocks {
 public:
  // ("gold", "sell_vorn", "", "", 500)
  static void TrackEvent(std::string_view category, std::string_view name,
                         std::string_view parameter1, std::string_view parameter2, int32_t value);
};
