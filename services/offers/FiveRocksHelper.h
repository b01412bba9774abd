#pragma once

#include <cstdint>
#include <span>
#include <string>

// Tells the offer service which group of users the player belongs to. Screens report every balance
// that changes; so far only that of emeralds makes a group.
class FiveRocksHelper {
 public:
  // The numbers of the groupings. That of the platform is set at start-up.
  static constexpr int32_t EMERALD = 1;
  static constexpr int32_t PLATFORM = 2;
  static constexpr int32_t GOLD = 3;
  static constexpr int32_t SCALE = 4;

  static void Emerald(int32_t count);
  static void Vorn(int32_t /*count*/) {}
  static void Gold(int32_t /*count*/) {}
  static void Scale(int32_t /*count*/) {}

  // Where the count lies between the ascending values of the table: "6~10", or "501~" when only
  // INT32_MAX is above it.
  static std::string convString(std::span<const int32_t> table, int32_t count);
};
