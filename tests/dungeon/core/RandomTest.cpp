/*
 * Checks two seeded generators: their raw sequences, the replay from a seed and a number of draws,
 * the calls that use up a draw, and the bounds and weights of their results.
 */
#include <limits>
#include <vector>

#include <gtest/gtest.h>

#include "dungeon/core/random/RandomMT.h"
#include "dungeon/core/random/RandomXS.h"
#include "engine/system/Error.h"

using RogueLib::Random::RandomMT;
using RogueLib::Random::RandomXS;

TEST(Random, GivesTheKnownSequences) {
  RandomXS xorshift(0);
  for (uint32_t value : {2057u, 1344075231u, 1999318110u}) EXPECT_EQ(xorshift.NextUInt32(), value);

  // The published sequence of this generator for the seed 1234.
  RandomMT twister(1234);
  for (uint32_t value : {3440181298u, 1564997079u, 1510669302u, 2930277156u, 1452439940u}) {
    EXPECT_EQ(twister.NextUInt32(), value);
  }
}

template <class Generator>
void ExpectReplay(int seed) {
  Generator whole(seed);
  // Makes by hand the 700 draws that the second constructor argument below has to make up for.
  for (int i = 0; i < 700; ++i) whole.NextUInt32();
  Generator replayed(seed, 700);
  EXPECT_EQ(replayed.Counter(), 700);
  EXPECT_EQ(replayed.NextUInt32(), whole.NextUInt32());
  EXPECT_EQ(replayed.Counter(), whole.Counter());
}

TEST(Random, GoesOnAfterAReplayAsIfItHadNeverStopped) {
  ExpectReplay<RandomXS>(-5);
  ExpectReplay<RandomMT>(77);
}

TEST(Random, DrawsOnlyWhereTheResultIsOpen) {
  RandomXS random(1);
  EXPECT_EQ(random.RangeInt(4, 4), 4);
  EXPECT_EQ(random.RangeInt(4, 5), 4);
  // Bounds in the wrong order are swapped, so this is 4 up to but not including 5.
  EXPECT_EQ(random.RangeInt(5, 4), 4);
  EXPECT_FALSE(random.Probability(0) || random.Probability(-5) || random.Probability(0.0f));
  EXPECT_TRUE(random.Probability(100) && random.Probability(250) && random.Probability(100.0f));
  // Starting at index 2 leaves only the 9, so there is nothing to draw.
  EXPECT_EQ(random.Lots(std::vector<int>{7, 8, 9}, 2), 9);
  EXPECT_EQ(random.Counter(), 0);

  random.RangeInt(4, 6);
  random.Probability(99);
  random.Probability(0.5f);
  // Each of these five calls costs one draw, even this one over an empty list.
  random.ListLots({}, 0);
  random.Lots(std::vector<int>{7, 8, 9}, 1);
  EXPECT_EQ(random.Counter(), 5);

  // A start past the only entry leaves nothing to choose from, just like an empty list.
  EXPECT_THROW(random.Lots(std::vector<int>{7}, 1), engine::Error);
  EXPECT_THROW(random.Lots(std::vector<int>{}), engine::Error);
}

TEST(Random, CoversItsRanges) {
  constexpr int kLeast = std::numeric_limits<int>::min();
  constexpr int kMost = std::numeric_limits<int>::max();
  RandomXS random(3);
  std::vector<int> counts(7);
  for (int i = 0; i < 6000; ++i) {
    // The shift by 3 maps the results -3 to 3 onto the indexes 0 to 6.
    ++counts[random.RangeInt(3, -3) + 3];
    // The width of this range and of the next does not fit in an int, so a plain signed
    // subtraction would overflow.
    random.RangeInt(kLeast, kMost);
    random.RangeInt(kLeast, 0);
  }
  EXPECT_EQ(counts[6], 0);     // the upper bound is left out
  EXPECT_LT(counts[0], 10);    // cut toward zero: the lower one needs a draw of 0
  EXPECT_GT(counts[3], 1800);  // and 0 gets two shares
}

TEST(Random, WeighsLots) {
  const std::vector<int> even = {1, 1};
  const std::vector<int> gap = {0, 5};
  const std::vector<int> mixed = {1, 0, 3};
  const std::vector<int> none = {0, 0};
  RandomXS random(9);
  std::vector<int> counts(3);
  for (int i = 0; i < 4000; ++i) {
    EXPECT_EQ(random.ListLots(even, 2), 0);  // the first entry is favoured by one
    EXPECT_EQ(random.ListLots(gap, 5), 1);
    // With no weight at all the answer is the size of the list, one past its last index.
    EXPECT_EQ(random.ListLots(none, 0), 0 + 2);
    ++counts[random.ListLots(mixed, 4)];
  }
  // The total is 4, and the first entry wins on two of the four draws instead of one, so it gets
  // about 2000 of 4000.
  EXPECT_NEAR(counts[0], 2000, 150);
  EXPECT_EQ(counts[1], 0);
}
