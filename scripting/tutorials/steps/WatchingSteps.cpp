// The steps that let the player play until something happens.

#include "engine/object/Registry.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Button.h"
#include "engine/ui/Panel.h"
#include "foundation/scene/SceneNames.h"
#include "foundation/scene/Util.h"
#include "scripting/tutorials/TutorialController.h"
#include "scripting/tutorials/steps/RegisterSteps.h"
#include "scripting/tutorials/steps/TutorialBehavior.h"
#include "services/ports/DungeonController.h"
#include "services/ports/HomeController.h"

namespace {

// Frame shared by the steps here: Run brackets the wait, and a subclass supplies only Watch, which
// returns when the wait is over. FindWatched fills watched_, and IsWatchedAsWanted then judges it.
class WatchingStep : public TutorialBehavior {
 public:
  std::string watchObject;
  bool waitObjectActiveModeFlag = false;  // for the object to appear, not to go
  bool touchDisable = false, sendEvent = false;

  engine::Routine Run() final {
    StartTutorial();
    // Pushed once and popped once below. A co_return in Watch ends only Watch, so Run still gets
    // to the pop.
    TutorialController::PushScreenBarrierActive(touchDisable);
    co_await StartRoutine(Watch());
    if (sendEvent) co_await SendEvent();
    TutorialController::PopScreenBarrierActive();
    FinishTutorial(true);
  }

 protected:
  virtual engine::Routine Watch() = 0;

  // Searches afresh on each call, so it can be polled until the object exists. An empty name
  // clears watched_ and gives false.
  bool FindWatched() {
    watched_ = watchObject.empty() ? nullptr : Util::UIFindName(watchObject);
    return bool(watched_);
  }

  // One that has been destroyed will not appear any more.
  bool IsWatchedAsWanted() const {
    if (!watched_) return true;
    const auto* panel = watched_->Get<engine::Panel>();
    // A faded panel counts as hidden although its object is active: alpha 0.05 is hidden, 0.5 is
    // shown. Without a panel, only the active state decides.
    const bool isShown = watched_->IsActive() && (!panel || panel->Alpha() >= 0.1f);
    return isShown == waitObjectActiveModeFlag;
  }

  engine::Ref<engine::SceneObject> watched_;
};

struct TutorialHomeWait : WatchingStep {
  engine::Routine Watch() override {
    // FindWatched stands first so that watched_ is filled even when the wait is for the object to
    // go. In that case a missing object is enough, and the loop below ends at once.
    co_await LookFor([this] {
      return Port<HomeController>::Find() && (FindWatched() || !waitObjectActiveModeFlag);
    });
    while (!IsWatchedAsWanted()) co_await engine::NextFrame();
  }
};

struct TutorialGameWait : WatchingStep {
  // HasHappened compares the room with waitForRoomNo unconditionally, so both constants must be
  // numbers that InRoomNo does not return.
  static constexpr int32_t kNoRoom = -100000;
  static constexpr int32_t kOutOfTheDungeon = 999999;

  bool waitForPlayerDamage = false, waitForPlayerMove = false, waitForInOutRoom = false;
  int32_t waitForRoomNo = kNoRoom;
  bool waitObjectTouch = false;

  engine::Routine Watch() override {
    const auto isAway = [this] {
      return waitForRoomNo == kOutOfTheDungeon && engine::Scenes::CurrentName() != scenes::kDungeon;
    };
    const auto isReady = [&] {
      return Port<DungeonController>::Find() && (FindWatched() || watchObject.empty());
    };
    // Leaving the dungeon also satisfies this condition, since the watched object might then never
    // turn up.
    if (!isReady()) co_await LookFor([&] { return isAway() || isReady(); });
    // With no condition set, nothing could end the loop below, so the step is over at once.
    if (!Port<DungeonController>::Find() || !HasCondition()) co_return;

    const int firstRoom = Port<DungeonController>::Get().InRoomNo();
    // Kept from the start because watched_ turns null when the object is destroyed. That has to
    // end the wait, while a step that never had an object must not end through IsWatchedAsWanted,
    // which is true for null.
    const bool hasObject = bool(watched_);
    const engine::Ref<engine::Button> button =
        watched_ && waitObjectTouch ? watched_->Get<engine::Button>() : nullptr;
    // Forgets an earlier click, so that only one made during this step counts.
    if (button) button->isOnClick = false;

    while (!isAway()) {
      DungeonController* dungeon = Port<DungeonController>::Find();
      // A step that waits for the way out tolerates the missing controller until the scene's name
      // changes.
      if (!dungeon && waitForRoomNo != kOutOfTheDungeon) co_return Abandon();
      if (dungeon && HasHappened(*dungeon, firstRoom)) {
        dungeon->StopWalking();  // or the hero is past what the next step tells of
        break;
      }
      if ((button && button->isOnClick) || (hasObject && IsWatchedAsWanted())) break;
      co_await engine::NextFrame();
    }
  }

  bool HasCondition() const {
    return waitForPlayerDamage || waitForPlayerMove || waitForInOutRoom ||
           waitForRoomNo != kNoRoom || watched_;
  }

  // One fulfilled condition is enough. With waitForInOutRoom and a start in room 3, both room 2
  // and room 4 end the wait.
  bool HasHappened(DungeonController& dungeon, int firstRoom) const {
    return (waitForPlayerDamage && dungeon.IsPlayerDamaged()) ||
           (waitForPlayerMove && !dungeon.IsMoving()) ||
           (waitForInOutRoom && dungeon.InRoomNo() != firstRoom) ||
           dungeon.InRoomNo() == waitForRoomNo;
  }
};

}  // namespace

void RegisterWatchingSteps() {
  // The base class is not registered here, so each step lists the inherited fields itself.
  engine::Registry::Class<TutorialHomeWait, TutorialBehavior>("TutorialHomeWait")
      .Fields<&TutorialHomeWait::watchObject, &TutorialHomeWait::waitObjectActiveModeFlag,
              &TutorialHomeWait::touchDisable, &TutorialHomeWait::sendEvent>();
  engine::Registry::Class<TutorialGameWait, TutorialBehavior>("TutorialGameWait")
      .Fields<&TutorialGameWait::waitForPlayerDamage, &TutorialGameWait::waitForPlayerMove,
              &TutorialGameWait::waitForInOutRoom, &TutorialGameWait::waitForRoomNo,
              &TutorialGameWait::watchObject, &TutorialGameWait::waitObjectTouch,
              &TutorialGameWait::waitObjectActiveModeFlag, &TutorialGameWait::touchDisable,
              &TutorialGameWait::sendEvent>();
}
