/*
 * Counts frames until at least a second has passed, then renews the text and begins again.
 */
#include "engine/screen/FrameRateDisplay.h"

#include <algorithm>
#include <cmath>

#include "engine/object/Registry.h"
#include "engine/system/Clock.h"

namespace engine {

void FrameRateDisplay::OnFrame() {
  const double now = Clock::RealtimeSinceStartup();
  if (last_ > 0) longest_ = std::max(longest_, now - last_);
  last_ = now;
  ++frames_;
  if (now - start_ < 1) return;
  // The first interval only sets the start. Later, 90 frames in 1.5 seconds give 60 FPS.
  if (start_ > 0) {
    text_ = std::to_string(std::lround(frames_ / (now - start_))) + " FPS, longest " +
            std::to_string(std::lround(longest_ * 1000)) + " ms";
  }
  start_ = now;
  frames_ = 0;
  longest_ = 0;
}

void FrameRateDisplay::OnGui() { Gui::Label(text_, fontSize); }

void FrameRateDisplay::Register() {
  Registry::Class<FrameRateDisplay, Component>("FrameRateDisplay")
      .Fields<&FrameRateDisplay::fontSize>();
}

}  // namespace engine
