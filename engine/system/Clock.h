#pragma once

// Time, as the frame sees it. No other code asks the system for the time: tests advance all of it by
// hand. Values of game time are 32-bit reals and stay constant within a frame.

#include <cstdint>

namespace engine {

class Clock {
 public:
  static float Time();               // game time in seconds; above 0 from the first frame on
  static float DeltaTime();          // game time of this frame
  static float UnscaledDeltaTime();  // the same without the time scale
  static int FrameCount();
  static double RealtimeSinceStartup();  // moves within a frame; for measuring and time-outs

  static float TimeScale();
  static void SetTimeScale(float scale);  // from 0 up

  // 100 ns ticks since the start of year 1.
  static int64_t UtcNowTicks();
  static int64_t LocalNowTicks();

  // Steps 1 of a frame. `realSeconds` is what has passed since the last one.
  static void Advance(double realSeconds);

  // Tests: freezes the date at `utcTicks`; it then moves only with Advance.
  static void SetUtcNowTicks(int64_t utcTicks);
  static void Reset();  // as at program start
};

}  // namespace engine
