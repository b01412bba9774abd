/*
 * Exercises the counters that time a character's statuses: how a status starts, is prolonged, runs
 * down, is cleared and pushes others out. A table ties each status name to its counter and its
 * update, step and clear members, so the first two tests can put every row through the same
 * checks. The remaining tests cover what a table can't express: the ranking of the sleeps, sleep
 * paralysis, the power-up factor and the counter codes. A counter of 0 means the status is off,
 * small positive values are turns left, and values from 127 up are codes.
 */
#include <gtest/gtest.h>

#include "dungeon/core/characters/StatusCounters.h"
#include "dungeon/core/run/RogueDataManager.h"

namespace RogueLib {
namespace {

// Carries nothing but the counters, so no player or enemy rule can interfere. Pointers to members
// of StatusCounters convert to pointers to members of Holder, which is what the table stores.
struct Holder : StatusCounters {};

// What happens to a status that runs, when it is applied again for longer. Haste and slow are left
// to the player's and the enemies' own rules.
enum Rule { Refuses, Rises, Never };

// Which of the resets end it; the last kind does not even count as an ailment.
enum Resets { kAll, kNotBySleep, kByNothing, kNoAilment };

// One row of the table. The member pointers let a single test body drive any status; a null
// pointer marks a member whose signature doesn't fit the common one.
struct Status {
  const char* name;
  int Holder::*counter;
  bool (Holder::*update)(int);  // the table lacks those that take more or less; see below
  // Called once per turn; tells whether the status is still running afterwards.
  bool (Holder::*step)();
  // Null for the two sleeps and for sleep paralysis, whose clear takes an argument and is tested
  // on its own.
  bool (Holder::*clear)();
  Rule rule;
  Resets resets;

  // Only the power-up row has no update, because its member takes a second argument that picks the
  // factor. Any other row with a null update would silently test the power-up instead.
  bool Update(Holder& holder, int value) const {
    return update ? (holder.*update)(value) : holder.UpdatePowerUp(value, 1);
  }
};

// A new status needs a row here and a new total in the size check of the first test. Dormant is
// the one ailment that neither reset ends; bind2 and silence2 survive both as well, but don't
// count as ailments.
const Status kStatuses[] = {
    {"sleep", &Holder::sleepRateCount, &Holder::UpdateSleep, &Holder::DigestionSleep, nullptr,
     Refuses, kAll},
    {"deepsleep", &Holder::deepSleepRateCount, &Holder::UpdateDeepSleep,
     &Holder::DigestionDeepSleep, nullptr, Refuses, kAll},
    {"dormant", &Holder::dormantRateCount, &Holder::UpdateDormant, &Holder::DigestionDormant,
     &Holder::ClearDormant, Refuses, kByNothing},
    {"bind", &Holder::bindRateCount, &Holder::UpdateBind, &Holder::DigestionBind,
     &Holder::ClearBind, Refuses, kAll},
    {"bind2", &Holder::bind2RateCount, &Holder::UpdateBind2, &Holder::DigestionBind2,
     &Holder::ClearBind2, Refuses, kNoAilment},
    {"stun", &Holder::stunRateCount, &Holder::UpdateStun, &Holder::DigestionStun,
     &Holder::ClearStun, Refuses, kNotBySleep},
    {"poison", &Holder::poisonRateCount, &Holder::UpdatePoison, &Holder::DigestionPoison,
     &Holder::ClearPoison, Refuses, kAll},
    {"paralysis", &Holder::paralysisRateCount, &Holder::UpdateParalysis,
     &Holder::DigestionParalysis, &Holder::ClearParalysis, Refuses, kNotBySleep},
    {"blind", &Holder::blindRateCount, &Holder::UpdateBlind, &Holder::DigestionBlind,
     &Holder::ClearBlind, Refuses, kAll},
    {"hallucinatory", &Holder::hallucinatoryRateCount, &Holder::UpdateHallucinatory,
     &Holder::DigestionHallucinatory, &Holder::ClearHallucinatory, Refuses, kAll},
    {"confuse", &Holder::confuseRateCount, &Holder::UpdateConfuse, &Holder::DigestionConfuse,
     &Holder::ClearConfuse, Refuses, kAll},
    {"petrification", &Holder::petrificationRateCount, &Holder::UpdatePetrification,
     &Holder::DigestionPetrification, &Holder::ClearPetrification, Refuses, kNotBySleep},
    {"weakened", &Holder::weakenedRateCount, &Holder::UpdateWeakened, &Holder::DigestionWeakened,
     &Holder::ClearWeakened, Refuses, kAll},
    {"powerup", &Holder::powerUpRateCount, nullptr, &Holder::DigestionPowerUp,
     &Holder::ClearPowerUp, Rises, kNotBySleep},
    {"powerdown", &Holder::powerDownRateCount, &Holder::UpdatePowerDown,
     &Holder::DigestionPowerDown, &Holder::ClearPowerDown, Refuses, kNotBySleep},
    {"berserk", &Holder::berserkRateCount, &Holder::UpdateBerserk, &Holder::DigestionBerserk,
     &Holder::ClearBerserk, Refuses, kNotBySleep},
    {"protect", &Holder::protectRateCount, &Holder::UpdateProtect, &Holder::DigestionProtect,
     &Holder::ClearProtect, Rises, kNotBySleep},
    {"silence", &Holder::silenceRateCount, &Holder::UpdateSilence, &Holder::DigestionSilence,
     &Holder::ClearSilence, Refuses, kAll},
    {"silence2", &Holder::silence2RateCount, &Holder::UpdateSilence2, &Holder::DigestionSilence2,
     &Holder::ClearSilence2, Refuses, kNoAilment},
    {"shell", &Holder::shellRateCount, &Holder::UpdateShell, &Holder::DigestionShell,
     &Holder::ClearShell, Refuses, kNotBySleep},
    {"sneak", &Holder::sneakRateCount, &Holder::UpdateSneak, &Holder::DigestionSneak,
     &Holder::ClearSneak, Refuses, kNotBySleep},
    {"invisible", &Holder::invisibleRateCount, &Holder::UpdateInvisible,
     &Holder::DigestionInvisible, &Holder::ClearInvisible, Rises, kNotBySleep},
    {"regen", &Holder::regenRateCount, &Holder::UpdateRegen, &Holder::DigestionRegen,
     &Holder::ClearRegen, Refuses, kNotBySleep},
    {"haste", &Holder::hasteRateCount, &Holder::UpdateHaste, &Holder::DigestionHaste,
     &Holder::ClearHaste, Never, kNotBySleep},
    {"slow", &Holder::slowRateCount, &Holder::UpdateSlow, &Holder::DigestionSlow,
     &Holder::ClearSlow, Never, kAll},
    {"invincible", &Holder::invincibleRateCount, &Holder::UpdateInvincible,
     &Holder::DigestionInvincible, &Holder::ClearInvincible, Rises, kNotBySleep},
    {"sleepparalysis", &Holder::sleepParalysisRateCount, &Holder::UpdateSleepParalysis,
     &Holder::DigestionSleepParalysis, nullptr, Rises, kAll},
    {"keepbrave", &Holder::keepBraveRateCount, &Holder::UpdateKeepBrave,
     &Holder::DigestionKeepBrave, &Holder::ClearKeepBrave, Rises, kNotBySleep},
};

TEST(StatusCounters, FollowEachItsOwnRule) {
  ASSERT_EQ(std::size(kStatuses), 28u);
  for (const Status& status : kStatuses) {
    SCOPED_TRACE(status.name);
    Holder holder;
    // A reference into the holder, so the test can set codes directly and get round the update
    // rules.
    int& counter = holder.*status.counter;
    // A length of 0 never starts a status.
    EXPECT_FALSE(status.Update(holder, 0));
    EXPECT_EQ(status.Update(holder, 5), status.rule != Never);
    EXPECT_EQ(counter, status.rule == Never ? 0 : 5);
    // The same length again is not longer, so even the statuses that rise refuse it.
    EXPECT_FALSE(status.Update(holder, 5));
    EXPECT_EQ(status.Update(holder, 9), status.rule == Rises);

    counter = 127;  // a chance to end counts as longer than "lasting"
    EXPECT_FALSE(status.Update(holder, 9));
    // 130 is a code for a chance to end and ranks above 127, so the rising statuses accept it,
    // while the 9 before it was refused.
    EXPECT_EQ(status.Update(holder, 130), status.rule == Rises);

    // Two turns left: the first step leaves 1 and reports that the status runs, the second leaves
    // 0 and reports its end.
    counter = 2;
    EXPECT_TRUE(holder.IsStatus(status.name));
    EXPECT_TRUE((holder.*status.step)());
    EXPECT_FALSE((holder.*status.step)());
    EXPECT_FALSE(holder.IsStatus(status.name));
    if (!status.clear) continue;
    // Clearing reports whether there was something to end. The counter is 0 here, so the answer is
    // false; with 128 in it, the answer is true.
    EXPECT_FALSE((holder.*status.clear)());
    counter = 128;
    EXPECT_TRUE((holder.*status.clear)());
    EXPECT_EQ(counter, 0);
  }
}

// Two holders collect all statuses at once, one for each kind of reset, while a fresh holder per
// row shows whether that status alone counts as an ailment.
TEST(StatusCounters, EndTogetherWhereTheyShould) {
  Holder all, slept;
  for (const Status& status : kStatuses) {
    SCOPED_TRACE(status.name);
    Holder holder;
    holder.*status.counter = all.*status.counter = slept.*status.counter = 3;
    EXPECT_EQ(holder.IsStatusAilment(), status.resets != kNoAilment);
  }
  all.ResetStatusAilment();
  slept.ResetStatusAilmentForSleep();
  for (const Status& status : kStatuses) {
    SCOPED_TRACE(status.name);
    // Relies on the order of the Resets values: kAll and kNotBySleep must stay the first two.
    EXPECT_EQ(all.*status.counter, status.resets <= kNotBySleep ? 0 : 3);
    EXPECT_EQ(slept.*status.counter, status.resets == kAll ? 0 : 3);
  }
}

TEST(StatusCounters, LetDeeperSleepReplaceLighter) {
  Holder holder;
  holder.UpdateSleep(5);
  // The deeper sleep takes over from the lighter one and empties its counter instead of running
  // beside it.
  EXPECT_TRUE(holder.UpdateDeepSleep(5));
  EXPECT_EQ(holder.sleepRateCount, 0);
  // True although the light counter is 0: the name covers deep sleep too, and its case doesn't
  // matter.
  EXPECT_TRUE(holder.IsStatus("SLEEP"));
  // Longer, yet refused: depth counts before length.
  EXPECT_FALSE(holder.UpdateSleep(9));
  EXPECT_TRUE(holder.UpdateDormant(5));
  EXPECT_TRUE(holder.DoNotSleep());
  EXPECT_FALSE(holder.UpdateSleep(5) || holder.UpdateDeepSleep(5));
  // Waking doesn't end the dormant state.
  holder.WakedUp();
  EXPECT_TRUE(holder.IsDormant());
}

// Starting sleep paralysis ends good and bad statuses alike, here protect and poison, but leaves
// dormant alone.
TEST(StatusCounters, EndOthersUnderSleepParalysis) {
  Holder holder;
  holder.UpdatePoison(5);
  holder.UpdateProtect(5);
  holder.UpdateDormant(5);
  EXPECT_TRUE(holder.UpdateSleepParalysis(3));
  EXPECT_FALSE(holder.IsPoison() || holder.IsProtect());
  EXPECT_TRUE(holder.IsDormant());

  // With false the 3 turns are cut to 1, so the status still ends through its normal step. A
  // second such call finds 1 already there and reports no change; only true ends it at once.
  EXPECT_TRUE(holder.ClearSleepParalysis(false));  // cut short, not ended
  EXPECT_EQ(holder.sleepParalysisRateCount, 1);
  EXPECT_FALSE(holder.ClearSleepParalysis(false));
  EXPECT_TRUE(holder.ClearSleepParalysis(true));
  EXPECT_FALSE(holder.IsSleepParalysis());
}

TEST(StatusCounters, KeepTheFactorOfPowerUp) {
  Holder holder;
  // The second argument selects the factor: 0 gives 1.5 and 2 gives 2. The factor changes only
  // when the length is accepted, so the 2 turns offered below, fewer than the 3 running, are
  // refused along with their level.
  holder.UpdatePowerUp(3, 0);
  EXPECT_EQ(holder.powerUpValue, 1.5f);
  EXPECT_FALSE(holder.UpdatePowerUp(2, 4));
  holder.UpdatePowerUp(4, 2);
  EXPECT_EQ(holder.powerUpValue, 2);
  holder.ClearPowerUp();
  EXPECT_EQ(holder.powerUpValue, 0);
  holder.UpdateWeakened(3);
  // The weakened status also answers to this name.
  EXPECT_TRUE(holder.IsStatus("Acid"));
  EXPECT_FALSE(holder.IsStatus("unknown"));
}

// Codes from 128 to 228 hold 128 plus the percentage chance of ending. 129 is a chance of 1 in 100
// and costs one draw; 228 is certain and ends without a draw. 127 and 255 last without counting
// down, while 300 and -4 are reset to 0.
TEST(StatusCounters, StepByTheirCode) {
  struct {
    int counter;
    bool runs;
    int next, draws;
  } const cases[] = {
      {0, false, 0, 0},     {3, true, 2, 0},     {1, false, 0, 0},   {127, true, 127, 0},
      {128, false, 128, 0}, {255, true, 255, 0}, {228, false, 0, 0}, {300, false, 0, 0},
      {-4, false, 0, 0},    {129, true, 129, 1},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.counter);
    // Seeded anew for each case, so the draw count starts from zero and the 129 case has a fixed
    // outcome.
    const auto& random = RogueDataManager::InitializeRandom(1, 0);
    int counter = c.counter;
    EXPECT_EQ(Calculation::newStateRateCount(counter), c.runs);
    EXPECT_EQ(counter, c.next);
    EXPECT_EQ(random.Counter(), c.draws);
  }
  // 128 + 72 = 200.
  EXPECT_EQ(Calculation::RandomRate(72), 200);
}

}  // namespace
}  // namespace RogueLib
