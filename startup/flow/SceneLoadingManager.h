#pragma once

#include "engine/object/Component.h"
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"

// The panel that tells how far the next scene is.
class SceneLoadingManager : public engine::Component {
 public:
  engine::Ref<engine::ProgressBar> progressBar;
  engine::Ref<engine::Label> progressLabel;
  int Progress = 0;  // percent

  void OnFrame() override;

  static void Register();
};
