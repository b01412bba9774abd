#pragma once

#include "engine/object/Component.h"

// Enlarges its object on screens that are wider than a threshold, and can put it elsewhere there.
class ScreenSizeAdjust : public engine::Component {
 public:
  float adjust_scale_x = 1.06f, adjust_scale_y = 1.06f;
  float threshold_x = 3, threshold_y = 4;  // a width for a height
  bool is_adjust_pos = false;
  float adjust_pos_x = 0, adjust_pos_y = 0;
  bool is_adjust_scale = false;  // whether the screen is that wide

  void OnStart() override;

  static void Register();
};
