#pragma once

#include <string>

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

// Ties a button and its label to an event, for layouts. It does nothing by itself.
class EventCheckButton : public engine::Component {
 public:
  std::string event_code;
  engine::Ref<engine::Label> labelEventEnd;
  engine::Ref<engine::Button> buttonEvent;

  static void Register();
};
