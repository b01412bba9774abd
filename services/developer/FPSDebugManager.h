#pragma once

#include "engine/object/SceneObject.h"

// Shows how many frames a second are drawn, when the setting "ShowFPS" or a developer's menu asks
// for it.
class FPSDebugManager : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> advancedFpsCounter;  // the template of the display

  void Enable();

  void OnStart() override;

  static void Register();
};
