// The steps that wait for one plain thing: a time, a value, the end of a movie or of a tip.

#include "engine/object/Registry.h"
#include "foundation/store/PlayerPrefs.h"
#include "scripting/fairy/tips/TipsDialogManager.h"
#include "scripting/tutorials/TutorialController.h"
#include "scripting/tutorials/steps/RegisterSteps.h"
#include "scripting/tutorials/steps/TutorialBehavior.h"
#include "services/movies/MoviePlayerManager.h"

namespace {

struct TutorialWaitTime : TutorialBehavior {
  float waitTime = 0;
  bool touchDisable = false, sendEvent = false;

  engine::Routine Run() override {
    StartTutorial();
    // Pushed even when touchDisable is false, so that the pop after the wait always has its own
    // entry to take off.
    TutorialController::PushScreenBarrierActive(touchDisable);
    co_await engine::Seconds(waitTime);
    TutorialController::PopScreenBarrierActive();
    // Comes after the pop, since SendEvent pushes and pops a barrier of its own.
    if (sendEvent) co_await SendEvent();
    FinishTutorial(true);
  }
};

struct TutorialValuePause : TutorialBehavior {
  std::string prefsName;
  int32_t prefsValue = 0;

  engine::Routine Run() override {
    StartTutorial();
    // Looks once a frame for exactly this value: when waiting for 3, a jump from 2 to 4 does not
    // count. A name never stored reads as 0, so a wait for 0 is over at once.
    while (MarloxLib::Qs::PlayerPrefs::GetInt(prefsName, 0) != prefsValue) {
      co_await engine::NextFrame();
    }
    FinishTutorial(true);
  }
};

struct TutorialMoviePlayer : TutorialBehavior {
  std::string fileName;
  bool isSkip = false;

  engine::Routine Run() override {
    StartTutorial();
    const engine::Ref<MoviePlayerManager> player = MoviePlayerManager::Instance();
    // The loop below relies on isPlay being set by the time this returns, or the step would finish
    // at once. It looks every 0.2 seconds, so the step may end that much after the movie. Without
    // a player it ends straight away.
    if (player) player->PlayOneShot(fileName, isSkip);
    while (player && player->isPlay) co_await engine::Seconds(0.2f);
    FinishTutorial(true);
  }
};

struct TutorialTipsDialog : TutorialBehavior {
  std::vector<std::string> messages;
  bool waitDialog = true;

  engine::Routine Run() override {
    StartTutorial();
    const engine::Ref<TipsDialogManager> tips = TutorialController::tipsDialog();
    // With no messages the tip is left untouched, but one that is still shown is waited for.
    if (tips && !messages.empty()) {
      // Old messages go first, or they would be shown again before the new ones.
      tips->ClearMessage();
      for (const std::string& message : messages) tips->AddMessage(TextOf(message));
      tips->DispMessage();
      tips->isBackFairy = true;
    }
    // Also over when the dialog has been destroyed or was never there. Without waitDialog the tip
    // stays up while the next step begins.
    co_await engine::Until([&] { return !waitDialog || !tips || !tips->Owner().IsShown(); });
    FinishTutorial(true);
  }
};

}  // namespace

// Defaults apply to every field listed here that an entry leaves out, such as a waitTime of 0 or a
// waitDialog of true.
void RegisterWaitingSteps() {
  using engine::Registry;
  Registry::Class<TutorialWaitTime, TutorialBehavior>("TutorialWaitTime")
      .Fields<&TutorialWaitTime::waitTime, &TutorialWaitTime::touchDisable,
              &TutorialWaitTime::sendEvent>();
  Registry::Class<TutorialMoviePlayer, TutorialBehavior>("TutorialMoviePlayer")
      .Fields<&TutorialMoviePlayer::fileName, &TutorialMoviePlayer::isSkip>();
  Registry::Class<TutorialTipsDialog, TutorialBehavior>("TutorialTipsDialog")
      .Fields<&TutorialTipsDialog::messages, &TutorialTipsDialog::waitDialog>();
  Registry::Class<TutorialValuePause, TutorialBehavior>("TutorialValuePause")
      .Fields<&TutorialValuePause::prefsName, &TutorialValuePause::prefsValue>();
}
