#pragma once

#include "engine/object/SceneObject.h"
#include "engine/ui/Label.h"

// One row of a DebugPanel. Its object also has an engine::Button.
class DebugButton : public engine::Component {
 public:
  engine::Ref<engine::Label> Label;

  static void Register();
};
