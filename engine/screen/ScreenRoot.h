#pragma once

#include <vector>

#include "engine/screen/Canvas.h"

namespace engine {

// The top of a tree of widgets. It says how many units the screen is high, whatever its pixels are.
class ScreenRoot : public ScreenPart {
 public:
  int height = 1136;
  int minimumHeight = 1;
  int maximumHeight = 2147483647;
  // Instead of a fixed height: the shorter side of the screen spans 640 units.
  bool fitShorterSide = false;

  float DesignHeight() const;
  float Density() const;  // screen pixels per unit

  // All of them, hidden ones too: those of the current scene first.
  static std::vector<ScreenRoot*> Roots();

  static void Register();
};

}  // namespace engine
