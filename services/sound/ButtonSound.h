#pragma once

#include <string>

#include "engine/object/Component.h"
#include "engine/ui/TouchTarget.h"

// The click of the kit's buttons. It is left out when the click leads to a sound of its own, so no
// handler has to know about it. In a layout it stands before the button.
class ButtonSound : public engine::Component, public engine::TouchTarget {
 public:
  std::string sound = "button_on";

  void OnClick() override;

  static void Register();
};
