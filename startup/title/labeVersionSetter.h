#pragma once

#include "engine/object/Component.h"

// Shows the version of the game in its label.
class labeVersionSetter : public engine::Component {
 public:
  void OnStart() override;

  static void Register();
};
