/*
 * Leaves the result screen by itself under the same switch as home's autopilot: after one second
 * it skips the presentation, and half a second later it moves to the next scene.
 */
#include "devtools/pilot/AutoPilotResultManager.h"

#include "devtools/pilot/AutoPilotHomeManager.h"
#include "dungeonscene/result/ResultManager.h"
#include "engine/object/Registry.h"

engine::Routine AutoPilotResultManager::OnStartRoutine() {
  if (!AutoPilotHomeManager::IsSwitchedOn()) co_return;
  co_await engine::Seconds(1);
  _resultManager->SkipTouch();
  co_await engine::Seconds(0.5f);
  _resultManager->NextScene();
}

void AutoPilotResultManager::Register() {
  engine::Registry::Class<AutoPilotResultManager, engine::Component>("AutoPilotResultManager")
      .Fields<&AutoPilotResultManager::_resultManager>();
}
