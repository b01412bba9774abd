#pragma once

#include "engine/object/SceneObject.h"

// Keeps its widget in the same block of 16 depths as another, at its own place within the block.
class FairyDialogManagerSprite : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> parentSceneling;

  void OnFrame() override;

  static void Register();
};
