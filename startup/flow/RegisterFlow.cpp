/*
 * Makes the components of the scene flow known to the registry and opens the SceneFlow port,
 * through which code that does not know SceneChanger asks for a reboot or whether a change is
 * running.
 */
#include "startup/flow/RegisterFlow.h"

#include "foundation/ports/SceneFlow.h"
#include "startup/flow/EyeCatchVorn.h"
#include "startup/flow/Managers.h"
#include "startup/flow/PreloadManager.h"
#include "startup/flow/SceneChanger.h"
#include "startup/flow/SceneInitJumper.h"
#include "startup/flow/SceneLoadingManager.h"
#include "startup/flow/ScreenManager.h"
#include "startup/flow/ScreenSizeAdjust.h"

namespace {

class ChangerFlow : public SceneFlow {
 public:
  bool IsChanging() override {
    const SceneChanger* changer = SceneChanger::Instance();
    // False too while no SceneChanger exists, and during a reboot that interrupts no change, since
    // only the state is asked.
    return changer && changer->State() == SceneChangerState::PROCESSING;
  }
  void Reboot() override {
    if (SceneChanger* changer = SceneChanger::Instance()) changer->Reboot();
  }
};

}  // namespace

void RegisterFlow() {
  SceneChanger::Register();
  SceneLoadingManager::Register();
  EyeCatchVorn::Register();
  SceneInitJumper::Register();
  ScreenManager::Register();
  ScreenSizeAdjust::Register();
  PreloadManager::Register();
  Managers::Register();
  Port<SceneFlow>::OpenForGood<ChangerFlow>();
}
