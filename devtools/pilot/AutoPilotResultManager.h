#pragma once

#include "engine/frame/Routine.h"
#include "engine/object/SceneObject.h"

class ResultManager;

// Leaves the result of a run, while the game plays itself (AutoPilotHomeManager.h).
class AutoPilotResultManager : public engine::Component {
 public:
  engine::Ref<ResultManager> _resultManager;

  engine::Routine OnStartRoutine() override;

  static void Register();
};
