#pragma once

// Moves its object to the right on screens that are 960 pixels wide.

#include "engine/object/Component.h"

class MenuLeftAdjust : public engine::Component {
 public:
  float adjust_x = 88;

  void OnStart() override;

  static void Register();
};
