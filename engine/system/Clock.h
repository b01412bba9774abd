#pragma once

// Time, as the frame sees it. No other code asks the system for the time: tests advance all of it
// by hand. Values of game time are 32-bit reals and stay constant within a frame.

#include <cstdint>

namespace engine {

class Clock {
 public:
  static float Time();               // game time in seconds; always above 0
  static float DeltaTime();          // game time of this frame; it stands for at most 1/3 s
  static float UnscaledDeltaTime();  // the same without the time scale
  static int FrameCount();
  static double RealtimeSinceStartup();  // moves within a frame; for measuring and time-outs

  static float TimeScale();
  static void SetTimeScale(float scale);  // from 0 up

  // 100 ns ticks since the start of year 1. These and RealtimeSinceStartup() can be read from any
  // thread.
  static int64_t UtcNowTicks();
  static int64_t LocalNowTicks();
  static int64_t LocalOffsetTicks(int64_t utcTicks);  // what local time adds at that moment

  // Step 1 of a frame. `realSeconds` is what has passed since the last one. While the program is
  // paused, only real time and the date go on.
  static void Advance(double realSeconds, bool isPaused = false);

  // Tests: stops the date at `utcTicks`, and real time with it; both then move only with Advance.
  // Local time is ahead by `offsetTicks`.
  static void SetUtcNowTicks(int64_t utcTicks, int64_t offsetTicks = 0);
  static void Reset();  // as at program start
};

}  // namespace engine
