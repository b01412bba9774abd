/*
 * Tests the choice of the strongest party whose total cost stays within a limit, given as indices
 * into the candidates.
 */
#include <gtest/gtest.h>

#include "home/guidance/BestParty.h"

namespace {

TEST(BestParty, IsTheStrongestWithinTheLimit) {
  // In the first case 100 + 90 costs just 10, while all three would cost 16. Five candidates of
  // cost 1 would fit into 9, but a party has at most three.
  const struct {
    const char* what;
    std::vector<VornParam> candidates;
    int32_t limit;
    std::vector<size_t> party;
  } cases[] = {
      {"two beat three that cost too much", {{100, 6}, {90, 4}, {80, 6}}, 10, {1, 0}},
      {"three weak ones beat the strongest", {{100, 9}, {40, 3}, {40, 3}, {40, 3}}, 9, {1, 2, 3}},
      {"the earlier of equals", {{50, 6}, {50, 6}}, 10, {0}},
      {"the strongest of one cost", {{1, 1}, {4, 1}, {2, 1}, {5, 1}, {3, 1}}, 9, {1, 3, 4}},
      {"nobody fits", {{100, 11}}, 10, {}},
      {"nobody is there", {}, 10, {}},
  };
  for (const auto& [what, candidates, limit, party] : cases) {
    EXPECT_EQ(BestParty(candidates, limit), party) << what;
  }
}

}  // namespace
