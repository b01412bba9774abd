// The steps that wait for one plain thing: a time, a value, the end of a movie or of a tip.

#include "engine/object/Registry.h"
#include "foundation/store/PlayerPrefs.h"
#include "scripting/tutorials/TutorialController.h"
#include "scripting/tutorials/steps/RegisterSteps.h"
#include "scripting/tutorials/steps/TutorialBehavior.h"

namespace {

struct TutorialWaitTime : TutorialBehavior {
  float waitTime = 0;
  bool touchDisable = false, sendEvent = false;

  engine::Routine Run() override {
    StartTutorial();
    TutorialController::PushScreenBarrierActive(touchDisable);
    co_await engine::Seconds(waitTime);
    TutorialController::PopScreenBarrierActive();
    if (sendEvent) co_await SendEvent();
    FinishTutorial(true);
  }
};

struct TutorialValuePause : TutorialBehavior {
  std::string prefsName;
  int32_t prefsValue = 0;

  engine::Routine Run() override {
    StartTutorial();
    while (MarloxLib::Qs::PlayerPrefs::GetInt(prefsName, 0) != prefsValue) {
      co_await engine::NextFrame();
    }
    FinishTutorial(true);
  }
};

}  // namespace

void RegisterWaitingSteps() {
  using engine::Registry;
  Registry::Class<TutorialWaitTime, TutorialBehavior>("TutorialWaitTime")
      .Field("waitTime", &TutorialWaitTime::waitTime)
      .Field("touchDisable", &TutorialWaitTime::touchDisable)
      .Field("sendEvent", &TutorialWaitTime::sendEvent);
  Registry::Class<TutorialValuePause, TutorialBehavior>("TutorialValuePause")
      .Field("prefsName", &TutorialValuePause::prefsName)
      .Field("prefsValue", &TutorialValuePause::prefsValue);
}
