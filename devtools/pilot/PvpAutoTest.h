#pragma once

#include "engine/frame/Routine.h"
#include "engine/object/Component.h"

// Under the setting "PvpAutoTest", starts a duel 3 s after home has opened; so one follows the
// other without end. The battle's scene compares each with its simulation
// (PVPManager::PvpAutoTest) and returns by itself.
class PvpAutoTest : public engine::Component {
 public:
  void OnAwake() override;
  engine::Routine OnStartRoutine() override;

  static void Register();
};
