#pragma once

#include "engine/object/Component.h"

// Shows a balloon while the button of its object is held.
class TouchBloon : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> baloon;

  void OnFrame() override;
  static void Register();
};
