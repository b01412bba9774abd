#pragma once

#include "engine/object/Component.h"

// Hides the object above its own.
class ButtonItemMenuClose : public engine::Component {
 public:
  void OnClick();

  static void Register();
};
