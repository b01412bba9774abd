#pragma once

#include "engine/object/Component.h"

// Stands to the upper left of its parent, the nearer the more pixels the screen has.
class ItemPosTracer : public engine::Component {
 public:
  float button_scale = 1;

  void OnStart() override;
  static void Register();
};
