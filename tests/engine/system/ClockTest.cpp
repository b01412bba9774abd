/*
 * Drives the clock by hand and checks scaled, unscaled and real time, the frame count, a date that
 * is set and stopped, and the local zone. The clock is one shared state, so the fixture resets it
 * after each test.
 */
#include <cstdlib>
#include <ctime>

#include <gtest/gtest.h>

#include "engine/system/Clock.h"

namespace engine {
namespace {

// Ticks in a second; one tick is 100 ns.
constexpr int64_t kSecond = 10'000'000;

class ClockTest : public ::testing::Test {
 protected:
  ~ClockTest() override { Clock::Reset(); }
};

TEST_F(ClockTest, GameTimeFollowsScaleAndLongFramesAreCut) {
  struct Case {
    float scale;
    double real;
    float delta;
    float unscaled;
  };
  // Real time is limited to 0 up to 1/3 s before scaling: 60 s at scale 3 gives 1/3 unscaled and
  // 1.0 scaled. A negative scale acts as 0.
  const Case cases[] = {
      {1, 0.25, 0.25f, 0.25f}, {2, 0.25, 0.5f, 0.25f},     {0, 0.25, 0, 0.25f},
      {-1, 0.25, 0, 0.25f},    {3, 60, 1.0f, 1.0f / 3.0f}, {1, -5, 0, 0},
  };
  for (const Case& c : cases) {
    Clock::Reset();
    const float start = Clock::Time();
    EXPECT_GT(start, 0);
    Clock::SetTimeScale(c.scale);
    Clock::Advance(c.real);
    EXPECT_FLOAT_EQ(Clock::DeltaTime(), c.delta) << c.scale;
    EXPECT_FLOAT_EQ(Clock::UnscaledDeltaTime(), c.unscaled) << c.scale;
    EXPECT_FLOAT_EQ(Clock::Time(), start + c.delta) << c.scale;
    EXPECT_EQ(Clock::FrameCount(), 1);
  }
}

TEST_F(ClockTest, StoppedDateMovesOnlyWithFrames) {
  constexpr int64_t kDate = 638'000'000'000'000'000;
  Clock::SetUtcNowTicks(kDate, 9 * 3600 * kSecond);
  const double real = Clock::RealtimeSinceStartup();
  EXPECT_EQ(Clock::UtcNowTicks(), kDate);
  // The date and real time take the full 90 s; the frame limit applies to game time alone.
  Clock::Advance(90);
  EXPECT_EQ(Clock::UtcNowTicks(), kDate + 90 * kSecond);
  EXPECT_EQ(Clock::LocalNowTicks(), kDate + (90 + 9 * 3600) * kSecond);
  EXPECT_NEAR(Clock::RealtimeSinceStartup(), real + 90, 1e-6);
}

TEST_F(ClockTest, LocalTimeFollowsTheZoneAndItsSummerTime) {
  ::setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
  ::tzset();
  // Start of 2024 in UTC, in winter time. Adding 182 days gives 1 July, as 2024 is a leap year,
  // when the offset is two hours.
  constexpr int64_t kJanuary2024 = 638'396'640'000'000'000;
  EXPECT_EQ(Clock::LocalOffsetTicks(kJanuary2024), 3600 * kSecond);
  EXPECT_EQ(Clock::LocalOffsetTicks(kJanuary2024 + 182 * 86400 * kSecond), 7200 * kSecond);
  EXPECT_GT(Clock::UtcNowTicks(), kJanuary2024);
}

}  // namespace
}  // namespace engine
