#pragma once

#include "engine/object/Component.h"

// Shows which kind of controls is in use. There is nothing to choose: the buttons have no effect.
class SelectControllerManager : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> spriteAnalogButton, spriteDigitalButton;

  void SetDigital() {}
  void SetAnalog() {}

  void OnEnable() override;
  static void Register();
};
