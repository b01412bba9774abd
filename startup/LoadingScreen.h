#pragma once

// The first screen: loads the master data of the content that lies beside the program and tells how
// much there is of it.

#include "engine/frame/Routine.h"
#include "engine/object/Component.h"
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"

class LoadingScreen : public engine::Component {
 public:
  engine::Ref<engine::ProgressBar> bar;
  engine::Ref<engine::Label> text;

  engine::Routine OnStartRoutine() override;

  static void Register();
};
