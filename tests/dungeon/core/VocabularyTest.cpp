/*
 * Checks small building blocks of the dungeon rules: the lookup of words used in data, the
 * rounding and limits of damage, the dice, and the counters of a run. The tests are independent of
 * each other, but some go through shared state, namely the random generator and the configuration,
 * which they set themselves.
 */
#include <limits>

#include <gtest/gtest.h>

#include "dungeon/core/damage/Calculation.h"
#include "dungeon/core/damage/DamageInfo.h"
#include "dungeon/core/grid/MapKinds.h"
#include "dungeon/core/run/RogueDataManager.h"
#include "dungeon/core/run/SystemData.h"
#include "foundation/Configure.h"

namespace RogueLib {
namespace {

// Lookups compare case and spelling exactly; a word that isn't known gives NONE or an empty text
// instead of an error.
TEST(Vocabulary, ReadsWordsAsTheyAreWritten) {
  EXPECT_EQ(FLOOR::Floor::GetType("k"), FLOOR::TYPE::WALL);
  EXPECT_EQ(FLOOR::Floor::GetType("Floor"), FLOOR::TYPE::NONE);
  EXPECT_EQ(FLOOR::Floor::GetChar(static_cast<FLOOR::TYPE>(9)), "\u3000");
  EXPECT_EQ(MAP::TRAP::Trap::getType("landMine"), MAP::TRAP::TYPE::LANDMINE);
  EXPECT_EQ(MAP::TRAP::Trap::getType("landmine"), MAP::TRAP::TYPE::NONE);
  EXPECT_EQ(MAP::EVENT::Event::getType("PLAYER"), MAP::EVENT::TYPE::NONE);
  EXPECT_EQ(SCOPE::Scope::getType("ROOM"), SCOPE::TYPE::ROOM);

  using ELEMENT::Element;
  EXPECT_EQ(Element::GetType("SLEEP_PARALYSIS"), ELEMENT::TYPE::SLEEP_PARALYSIS);
  // The lookup accepts this spelling as it stands, so don't correct it here.
  EXPECT_EQ(Element::GetType("COFUSE"), ELEMENT::TYPE::CONFUSE);
  EXPECT_EQ(Element::GetType("WOOD"), ELEMENT::TYPE::TREE);
  EXPECT_EQ(Element::GetType("Fire"), ELEMENT::TYPE::NONE);
  EXPECT_EQ(Element::GetStatusName("SKILL_SLEEP_PARALYSIS"), "System:STAT_STAN {}");
  EXPECT_EQ(Element::GetStatusName("STEAL_GOLD"), "System:STAT_STALE {}");
  EXPECT_EQ(Element::GetStatusName("NOTHING"), "");
}

// Halves go to the even neighbour: 2.5 becomes 2, 3.5 becomes 4 and 14998.5 becomes 14998.
// Infinity times 0 is not a number and yields 0; products beyond the range of int stop at its
// ends.
TEST(DamageInfo, RoundsItsProductAndStaysWithinBounds) {
  const float infinity = std::numeric_limits<float>::infinity();
  struct {
    float base, amplifier;
    int num;
  } const cases[] = {
      {9999, 1.5f, 14998},
      {1, 0.4f, 0},
      {2.5f, 1, 2},
      {3.5f, 1, 4},
      {infinity, 1, std::numeric_limits<int>::max()},
      {infinity, 0, 0},
      {-3e9f, 1, std::numeric_limits<int>::min()},
  };
  for (const auto& c : cases) EXPECT_EQ(DamageInfo(c.base, c.amplifier).Num(), c.num) << c.base;
  EXPECT_EQ(DamageInfo().Num(), 0);

  Configure::Parse("SoloDuel.MaxDamage=500");
  EXPECT_EQ(DamageInfo(800).Num(), 500);
  // Put back, because the configuration outlives this test.
  Configure::Parse("SoloDuel.MaxDamage=0");
}

TEST(Calculation, RollsDiceWithoutTheirHighestFace) {
  auto& random = RogueDataManager::InitializeRandom(4, 0);
  int most = 0;
  for (int i = 0; i < 200; ++i) most = std::max(most, Calculation::RollDice(6, 1, 0));
  EXPECT_EQ(most, 5);
  EXPECT_EQ(random.Counter(), 200);
  // No sides or a negative number of dice leave just the bonus of 3. Two dice with 2 sides can
  // only show 1 each, so they give 2 without a draw.
  EXPECT_EQ(Calculation::RollDice(0, 5, 3), 3);
  EXPECT_EQ(Calculation::RollDice(6, -2, 3), 3);
  EXPECT_EQ(Calculation::RollDice(2, 2, 0), 2);
  EXPECT_EQ(random.Counter(), 200);
}

// At its limit a counter stays put instead of wrapping to 0, and the other counters go on. 359998
// + 5 is cut to 359999.
TEST(SystemData, CountsUpToItsLimits) {
  SYSTEM::Data run;
  run.stageStepCount = run.continueCount = 65535;
  run.floorStepCount = 10;
  run.StepCountUp();
  run.ContinueCountUp();
  EXPECT_EQ(run.stageStepCount, 65535);
  EXPECT_EQ(run.floorStepCount, 11);
  EXPECT_EQ(run.continueCount, 65535);
  run.AddPlayTime(359998);
  run.AddPlayTime(5);
  EXPECT_EQ(run.playTime, 359999);
}

}  // namespace
}  // namespace RogueLib
