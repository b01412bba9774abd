/*
 * Tests how an ability's value grows between its two bounds, and how words in the table map to
 * enum values and back.
 */
#include <gtest/gtest.h>

#include "masterdata/tables/vorn/AbilityTemplate.h"

namespace Master {

TEST(AbilityTemplateTest, GrowsWithItsLevel) {
  AbilityTemplate ability;
  ability.BaseNum = 10;
  ability.MaxNum = 30;
  // Level 5 of 10 gives 10 + (30 - 10) * 5 / 10 = 20. Levels outside the range are held at its
  // ends. With a maximum of 0 there is nothing to divide by, and level 0 already gives the full
  // value.
  struct {
    int32_t maxLevel, level;
    float num;
  } const cases[] = {{10, 0, 10}, {10, 5, 20}, {10, 12, 30}, {10, -3, 10}, {0, 0, 30}, {0, -1, 10}};
  for (const auto& [maxLevel, level, num] : cases) {
    ability.MaxLevel = maxLevel;
    EXPECT_EQ(ability.NumOfLevel(level), num) << level << " of " << maxLevel;
  }
}

TEST(AbilityTemplateTest, WordsAreExact) {
  using Types = AbilityTemplate::Types;
  EXPECT_EQ(Types::GetSpecial("GUARD"), Types::Special::GUARD);
  EXPECT_EQ(Types::GetSpecial("guard"), Types::Special::NONE_TYPE);
  // The spelling with three Ls is the one that counts, so the usual one is unknown.
  EXPECT_EQ(Types::GetParam("CHARGE_SKILLL"), Types::Param::CHARGE_SKILLL);
  EXPECT_EQ(Types::GetParam("CHARGE_SKILL"), Types::Param::NONE_TARGET);
  EXPECT_EQ(WordOf(Types::Param::CHARGE_SKILLL), "CHARGE_SKILLL");
  EXPECT_EQ(WordOf(Types::Special::DEFENSE_UP), "DEFENSE_UP");
  EXPECT_EQ(WordOf(static_cast<Types::Special>(5)), "");
}

}  // namespace Master
