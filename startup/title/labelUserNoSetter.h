#pragma once

#include "engine/object/Component.h"

// Shows the player's number in its label; grey when the server has sent the player to another one.
class labelUserNoSetter : public engine::Component {
 public:
  void OnFrame() override;

  static void Register();
};
