#pragma once

#include "engine/screen/Gui.h"

namespace engine {

// Shows how many frames a second are drawn, and the longest one of the last second.
class FrameRateDisplay : public GuiWindow {
 public:
  int fontSize = 20;

  void OnFrame() override;
  void OnGui() override;

  static void Register();

 private:
  double start_ = 0, last_ = 0;  // of the second that is being counted, and of the last frame
  int frames_ = 0;
  double longest_ = 0;
  std::string text_ = "-- FPS";
};

}  // namespace engine
