/*
 * Draws many values from the engine's shared random generator and checks their limits, their
 * spread and when they repeat. The generator is static state, so a test that needs known draws
 * sets the seed itself first.
 */
#include <algorithm>
#include <cstdint>
#include <limits>
#include <set>

#include <gtest/gtest.h>

#include "engine/system/GeneralRandom.h"

namespace engine {
namespace {

TEST(GeneralRandomTest, WholeNumbersReachBothEndsOfTheirRange) {
  GeneralRandom::SetSeed(1);
  std::set<int32_t> seen;
  for (int i = 0; i < 200; ++i) seen.insert(GeneralRandom::Range(-2, 2));
  // The upper end is left out: Range(-2, 2) can give -2, -1, 0 and 1.
  EXPECT_EQ(seen, (std::set<int32_t>{-2, -1, 0, 1}));
  EXPECT_EQ(GeneralRandom::Range(5, 5), 5);
  // An empty or reversed range gives its first argument.
  EXPECT_EQ(GeneralRandom::Range(5, 1), 5);

  constexpr int32_t kLeast = std::numeric_limits<int32_t>::min();
  constexpr int32_t kMost = std::numeric_limits<int32_t>::max();
  bool negative = false;
  bool positive = false;
  // The width of this range is 2^32 - 1, more than an int32_t can hold, so computing it in that
  // type would overflow.
  for (int i = 0; i < 100; ++i) {
    (GeneralRandom::Range(kLeast, kMost) < 0 ? negative : positive) = true;
  }
  EXPECT_TRUE(negative && positive);
}

TEST(GeneralRandomTest, RealsAndPointsStayInBoundsAndSpread) {
  GeneralRandom::SetSeed(1);
  // Both start beyond the opposite end, so the first value replaces them.
  float least = 2;
  float most = -2;
  for (int i = 0; i < 1000; ++i) {
    const float value = GeneralRandom::Value();
    least = std::min(least, value);
    most = std::max(most, value);
    const auto [x, y, z] = GeneralRandom::InsideUnitSphere();
    EXPECT_LE(x * x + y * y + z * z, 1);
  }
  EXPECT_GE(least, 0);
  EXPECT_LT(least, 0.01f);
  EXPECT_LE(most, 1);
  EXPECT_GT(most, 0.99f);
}

TEST(GeneralRandomTest, SecretsRepeatOnlyWhenATestSetsTheSeed) {
  std::set<uint32_t> seen;
  for (int i = 0; i < 8; ++i) seen.insert(GeneralRandom::Secret());
  // Leaves room for one chance repeat among eight draws.
  EXPECT_GT(seen.size(), 6u);
  GeneralRandom::SetSeed(1);
  const uint32_t first = GeneralRandom::Secret();
  EXPECT_NE(GeneralRandom::Secret(), first);
  GeneralRandom::SetSeed(1);
  EXPECT_EQ(GeneralRandom::Secret(), first);
}

}  // namespace
}  // namespace engine
