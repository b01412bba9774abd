#pragma once

// Tables, layouts and scripts measure some short times in frames, and mean 30ths of a second. What
// goes by them counts beats, and so is as quick at any frame rate.

#include "engine/frame/Routine.h"

namespace engine {

class Beats {
 public:
  static constexpr float kPerSecond = 30;
  static constexpr float Seconds(int beats) { return static_cast<float>(beats) / kPerSecond; }

  // How many 30ths of a second have ended with this frame: mostly none or one. The time scale does
  // not matter; while the program is paused, none do.
  static int Passed();

  static void Advance();  // for the frame, once its time is known
};

class NextBeat final : public Wait {
 public:
  bool IsOver() override { return Clock::FrameCount() > start_ && Beats::Passed() > 0; }

 private:
  int start_ = Clock::FrameCount();
};

}  // namespace engine
