#pragma once

// The server's line of news, which scrolls through the header at one pace whatever its length.

#include "engine/ui/Label.h"

class InformationManager : public engine::Component {
 public:
  engine::Ref<engine::Label> messageLabel;

  void SetLabelText(const std::string& text);

  static void Register();
};
