/*
 * Checks how touches and emulated words become the input word of each update. The fixture is
 * itself the port that InputManager polls: Words sets a touch, runs one update and collects what
 * GetBuffer then holds. State such as held buttons, locks and queued words carries over from one
 * call of Words to the next within a test.
 */
#include <gmock/gmock.h>

#include "dungeon/core/input/InputManager.h"
#include "dungeon/core/run/RunPort.h"
#include "engine/system/Clock.h"

namespace RogueLib {
namespace {

class Input : public testing::Test, RunPort {
 protected:
  using I = InputManager;

  // The words that come of these touches, one update each.
  std::vector<int> Words(const std::vector<int>& touches) {
    std::vector<int> words;
    for (const int touch : touches) {
      touch_ = touch;
      input.OnUpdate();
      EXPECT_EQ(touch_, 0) << "the touches are polled in any case";
      words.push_back(input.GetBuffer());
    }
    return words;
  }

  InputManager input;

 private:
  // Hands a touch over once and clears it, which is how Words can tell that the manager has
  // polled.
  int PollInput() override { return std::exchange(touch_, 0); }

  int touch_ = 0;
  Port<RunPort> port_{*this};
};

TEST_F(Input, RepeatsStepsButNotButtons) {
  for (const int button : {I::kAttack, I::kShot, I::kInventory}) {
    // A held button counts on its first update only, while the step beside it repeats. After an
    // update without the button it counts again.
    EXPECT_THAT(Words({button, button | I::kUp, I::kUp, button}),
                testing::ElementsAre(button, I::kUp, I::kUp, button));
  }
}

TEST_F(Input, PutsEmulatedWordsBeforeTouches) {
  input.SetFilter(static_cast<int>(I::KEYTYPE::ACTION_ATTACK) + 32);
  EXPECT_THAT(Words({I::kAttack}), testing::ElementsAre(0));
  input.AddEmurate(I::MoveBits(DIRECTION::SOUTHEAST));
  input.AddEmurate(I::kAttack);
  // The emulated step stays until NextEmurate and hides the touched one, but a touched skip is
  // added to it. The attack queued behind it later passes both the filter and the lock.
  EXPECT_THAT(Words({I::kUp, I::kSkip}), testing::ElementsAre(10, 10 | I::kSkip));
  input.NextEmurate();
  input.WaitClearLock();
  EXPECT_THAT(Words({0, 0}), testing::ElementsAre(I::kAttack, I::kAttack));
}

TEST_F(Input, WaitsForReleaseAndForBeingSwitchedOn) {
  input.WaitClearLock();
  // The lock holds the step back while it stays pressed; the first word without it ends the wait.
  EXPECT_THAT(Words({I::kUp, I::kUp, I::kDash, I::kUp}),
              testing::ElementsAre(0, 0, I::kDash, I::kUp));
  input.SetActive(false);
  EXPECT_THAT(Words({I::kUp}), testing::ElementsAre(0));
}

TEST_F(Input, PacesAHeldSkip) {
  engine::Clock::Advance(0.125);
  input.SetSkipWait();
  Words({I::kSkip});
  EXPECT_FALSE(input.isPushSkip());
  Words({I::kSkip});
  EXPECT_TRUE(input.isPushSkip());
  // The clock is shared by the whole program, so the time moved on here would reach later tests.
  engine::Clock::Reset();
}

}  // namespace
}  // namespace RogueLib
