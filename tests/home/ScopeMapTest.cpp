/*
 * Tests the preview of the cells that a skill reaches, as offsets from its user.
 */
#include <algorithm>

#include <gtest/gtest.h>

#include "home/vorns/detail/ScopeMap.h"

namespace {

// North is positive y, and the map ends four cells from the centre: eight directions of range 9
// give 8 * 4 = 32 cells. Cells must not appear twice.
TEST(ScopeMap, ShowsTheReachNorthwardAndCutsItAtTheEdge) {
  const struct {
    const char* skill;
    size_t cells;
    RogueLib::POINT among;
  } cases[] = {
      {R"({"scope":"straight","range":2})", 2, {0, 2}},
      {R"({"scope":"straight","range":10})", 4, {0, 4}},
      {R"({"scope":"straight","range":10,"pierce":true})", 4, {0, 1}},
      {R"({"scope":"threeway","range":3})", 9, {-3, 3}},
      {R"({"scope":"eightway","range":9})", 32, {4, -4}},
      {R"({"scope":"player"})", 0, {}},  // it needs a floor
  };
  for (const auto& [skill, cells, among] : cases) {
    const auto offsets = ScopeMap::Preview(RogueLib::SkillJson::Parse(skill));
    EXPECT_EQ(offsets.size(), cells) << skill;
    EXPECT_EQ(std::ranges::count(offsets, among), cells > 0 ? 1 : 0) << skill;
  }
}

}  // namespace
