/*
 * Pins the exact numbers of the two generators and how many raw draws each derived operation uses.
 * Both matter because one draw more or less shifts every later result of the same seed.
 */
#include <gmock/gmock.h>

#include "foundation/random/Random.h"

namespace {

using testing::ElementsAre;
using namespace MarloxLib::Qs::Random;

// Gives the numbers of a list, so that a test sees how many were drawn.
class GivenDraws : public RandomBase {
 public:
  explicit GivenDraws(std::vector<uint32_t> draws) : RandomBase(0), draws_(std::move(draws)) {}
  // at() throws when a test draws more numbers than it listed, so an extra draw cannot pass
  // unnoticed.
  uint32_t NextUInt32() override { return draws_.at(drawn++); }
  size_t drawn = 0;

 private:
  std::vector<uint32_t> draws_;
};

TEST(Random, GivesThePublishedNumbers) {
  RandomXS xorshift(0);
  for (uint32_t number : {2057u, 1344075231u, 1999318110u}) {
    EXPECT_EQ(xorshift.NextUInt32(), number);
  }
  RandomMT twister(1234);
  for (uint32_t number : {3440181298u, 1564997079u, 1510669302u, 2930277156u, 1452439940u}) {
    EXPECT_EQ(twister.NextUInt32(), number);
  }
  // Starts at 5 because five numbers were taken above. The twister renews its state of 624 numbers
  // many times on the way, and Seed() must still give the starting value.
  for (int i = 5; i < 10000; ++i) twister.NextUInt32();  // through several states
  EXPECT_EQ(twister.Seed(), 1234);
}

TEST(Random, DrawsAsOftenAsItSays) {
  // Equal bounds and the chances 0 and 100 use no draw. Reversed bounds are put in order, and the
  // upper bound is included: 0xFFFFFFFF gives 5. Six bytes take two draws, lowest byte first, and
  // the 7 and 8 are discarded. A 64-bit number takes its high half first.
  GivenDraws random({0, 0xFFFFFFFF, 0x04030201, 0x08070605, 0x80000000, 1, 0xFFFFFFFF, 0x80000000});
  EXPECT_EQ(random.RangeInt(4, 4), 4);
  EXPECT_FALSE(random.Probability(0));
  EXPECT_TRUE(random.Probability(100));
  EXPECT_EQ(random.drawn, 0u);
  EXPECT_EQ(random.RangeInt(5, 4), 4);
  EXPECT_EQ(random.RangeInt(4, 5), 5);
  uint8_t bytes[6];
  random.NextBytes(bytes);
  EXPECT_THAT(bytes, ElementsAre(1, 2, 3, 4, 5, 6));
  EXPECT_EQ(random.NextUInt64(), 0x8000000000000001);
  EXPECT_EQ(random.NextFloat(), 1.0f);
  EXPECT_FALSE(random.Probability(50));
  EXPECT_EQ(random.drawn, 8u);
}

TEST(Random, WeighsLots) {
  const int32_t weights[] = {1, 0, 2};
  // Each call gets a fresh generator with a single draw, so a second draw would throw. The weights
  // add up to 3, and lot 1 with weight 0 never comes up here.
  const auto lot = [&](uint32_t draw) { return GivenDraws({draw}).ListLots(weights, 3); };
  EXPECT_EQ(lot(0), 0);
  // 0x60000000 is 0.375 of the range, and 0.375 * 3 = 1.125.
  EXPECT_EQ(lot(0x60000000), 0);  // 1 of 3: the first lot has one more than its weight
  EXPECT_EQ(lot(0xFFFFFFFF), 2);
  EXPECT_EQ(GivenDraws({0}).ListLots({}, 0), 0);
}

}  // namespace
