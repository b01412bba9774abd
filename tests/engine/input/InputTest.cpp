/*
 * Feeds presses, moves and releases to Input and checks what each frame shows of them. Events only
 * gather until Input::Sample makes a frame of them, which NextFrame does before it lists the
 * phases. The state is static, so it is reset before and after each test.
 */
#include <gtest/gtest.h>

#include "engine/input/Input.h"

namespace engine {
namespace {

class InputTest : public testing::Test {
 protected:
  void SetUp() override { Input::Reset(); }
  void TearDown() override { Input::Reset(); }

  static std::vector<TouchPhase> NextFrame() {
    Input::Sample();
    std::vector<TouchPhase> phases;
    for (const Touch& touch : Input::Touches()) phases.push_back(touch.phase);
    return phases;
  }
  using Phases = std::vector<TouchPhase>;
};

TEST_F(InputTest, ATouchGoesThroughItsPhases) {
  Input::Press({10, 20});
  EXPECT_EQ(NextFrame(), Phases{TouchPhase::Began});
  EXPECT_TRUE(Input::IsMouseHeld());
  EXPECT_EQ(NextFrame(), Phases{TouchPhase::Stationary});
  Input::Move({13, 20});
  Input::Move({14, 25});
  EXPECT_EQ(NextFrame(), Phases{TouchPhase::Moved});
  // Both moves count as one, from where the last frame left the touch: (14, 25) - (10, 20).
  EXPECT_EQ(Input::Touches()[0].delta, (Vector2{4, 5}));
  Input::Press({50, 60}, 7);
  Input::Release();
  // Comes after the release of the same touch, so it changes nothing.
  Input::Move({90, 90});
  EXPECT_EQ(NextFrame(), (Phases{TouchPhase::Ended, TouchPhase::Began}));
  EXPECT_EQ(Input::Touches()[0].position, (Vector2{14, 25})) << "where it was lifted";
  // Touch 7 is still down, but the mouse follows only the touch without a number.
  EXPECT_FALSE(Input::IsMouseHeld());
  Input::Press({10, 20}, 8);
  // No frame has shown touch 8 yet, so it still begins first and is cancelled one frame later.
  Input::CancelAll();
  EXPECT_EQ(NextFrame(), (Phases{TouchPhase::Canceled, TouchPhase::Began}));
  EXPECT_EQ(NextFrame(), Phases{TouchPhase::Canceled});
  EXPECT_EQ(NextFrame(), Phases{});
}

TEST_F(InputTest, APressAndReleaseWithinAFrameShowInTwo) {
  Input::Press({10, 20});
  Input::Release();
  Input::Press({30, 20});
  Input::Release();
  // No event is lost when two taps fall into one frame: they are spread over four, one phase each.
  EXPECT_EQ(NextFrame(), Phases{TouchPhase::Began});
  EXPECT_EQ(NextFrame(), Phases{TouchPhase::Ended});
  EXPECT_EQ(Input::Touches()[0].position, (Vector2{10, 20}));
  EXPECT_EQ(NextFrame(), Phases{TouchPhase::Began});
  EXPECT_EQ(Input::Touches()[0].position, (Vector2{30, 20}));
  EXPECT_EQ(NextFrame(), Phases{TouchPhase::Ended});

  Input::PressKey(Key::Escape);
  Input::ReleaseKey(Key::Escape);
  // Takes one sample per call, so each call stands for a frame.
  const auto key = [] {
    Input::Sample();
    return std::string(Input::IsKeyDown(Key::Escape) ? "down " : "") +
           (Input::IsKeyHeld(Key::Escape) ? "held " : "") +
           (Input::IsKeyUp(Key::Escape) ? "up" : "");
  };
  EXPECT_EQ(key(), "down held ");
  EXPECT_EQ(key(), "up");
  EXPECT_EQ(key(), "");
}

}  // namespace
}  // namespace engine
