// The steps that leave the player one thing to touch.

#include <algorithm>

#include "engine/input/Input.h"
#include "engine/object/Registry.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/BoxCollider.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "foundation/scene/Util.h"
#include "scripting/tutorials/FilterTutorial.h"
#include "scripting/tutorials/steps/RegisterSteps.h"
#include "scripting/tutorials/steps/TutorialBehavior.h"
#include "services/dialogs/DialogShade.h"
#include "services/ports/DungeonController.h"

namespace {

using engine::Ref;
using engine::SceneObject;
using engine::Vector3;

// Ends when a button of the target is touched, when the target moves or goes, or on an event.
class TutorialRestrictScreen : public TutorialBehavior {
 public:
  std::string objectName;  // empty: the target of the last TutorialMapObjectSelector
  // Also lets buttons below the target count, not just those on the target itself.
  bool hierarchySize = false;
  // When false, no button is opened or watched, and the step ends by a move, an event or, with
  // touchWait, a touch on the filter.
  bool checkUIButton = true;
  float sizeOffset = 0;
  FilterTutorial::Side showCursor = FilterTutorial::Side::None;
  FilterTutorial::Side showBalloon = FilterTutorial::Side::None;
  float balloonWidth = 0;
  std::string balloonString;
  bool showCircle = true;
  bool touchWait = false;
  // When false, the step finishes as soon as the spotlight is up, and Run goes on beside the next
  // steps until the target is used.
  bool automaticWait = true;
  engine::Vector2 ballonOffset;

  engine::Routine Run() override {
    // What is still held would open its window later.
    engine::Input::CancelAll();
    {
      const DialogShade::NextAwaited spotlight;
      co_await LookFor([this] {
        ClearWay();
        return HasTargetSettled();
      });
    }
    // No barrier was opened yet, so none is pushed. When the time ran out on a target that is
    // still moving or hidden, it is framed all the same, and IsUsed ends the wait once it sees
    // that.
    if (!target_) co_return FinishTutorial(false);

    OpenTarget();
    TutorialController::SetScreenFilterRect(
        TutorialController::RectInFilter(*target_, hierarchySize, sizeOffset), ballonOffset,
        showCursor, showBalloon, balloonWidth, TextOf(balloonString), showCircle, touchWait);
    const SceneObject* filterObject = TutorialController::screenFilter();
    const Ref<FilterTutorial> filter = filterObject ? filterObject->Get<FilterTutorial>() : nullptr;
    // Forgets a touch from before this spotlight, which would end the wait at once.
    if (filter) filter->touchFilter = false;
    // Opens the screen only now that the filter is up, so that nothing outside the target can be
    // touched first.
    StartTutorial();
    if (!automaticWait) FinishTutorial(true);

    co_await engine::Until(
        [&] { return IsUsed() || (touchWait && filter && filter->touchFilter); });
    RestoreTarget();
    TutorialController::HideScreenFilter();
    if (automaticWait) FinishTutorial(true);
  }

  // Covers a step that is destroyed in the middle of its wait. After a normal end the lists are
  // empty and this does nothing.
  void OnDestroy() override { RestoreTarget(); }

 private:
  struct OpenedButton {
    Ref<engine::Button> button;
    bool wasEnabled;
  };

  // What the player has opened since the last step may lie above the target, or hide it, which this
  // search does not mind.
  void ClearWay() const {
    const SceneObject* target = target_ ? target_.Get() : Util::UIFindName(objectName);
    if (target) Port<DungeonController>::Get().ClearWayTo(*target);
  }

  // One that slides in is measured where it stops.
  bool HasTargetSettled() {
    // True only for a target found by an earlier look that has kept its place since, so at least
    // two looks are needed. One seen at x 100, then 140, then 140 again is recorded twice and
    // accepted at the third look.
    if (target_ && target_->IsShown() && !HasMoved()) return true;
    // Searched anew each time, so an object that has replaced the first one is picked up.
    target_ = objectName.empty() ? TutorialController::selectObject.Get()
                                 : engine::Scenes::Find(objectName);
    if (target_) place_ = target_->WorldPosition();
    return false;
  }

  bool HasMoved() const {
    // Depth is left out: a shift of 5 in z alone is no move. The callers make sure that target_ is
    // there.
    const Vector3 way = target_->WorldPosition() - place_;
    return engine::Vector2{way.x, way.y}.Length() >= 0.00001f;
  }

  void OpenTarget() {
    // From here on IsUsed measures against this place.
    place_ = target_->WorldPosition();
    for (engine::Button* button : target_->GetAllInChildren<engine::Button>()) {
      if (!checkUIButton || (!hierarchySize && &button->Owner() != target_.Get())) continue;
      buttons_.push_back({button, button->IsEnabled()});
      // A button that an earlier step has switched off must work while it is in the spotlight. Its
      // click flag is cleared so that an old click does not count.
      button->SetEnabled(true);
      button->isOnClick = false;
    }
    // The search begins at the parent, so a target that is a list itself is not locked. A scroll
    // would move the target and so end the step. A list that is already off is not kept, or
    // RestoreTarget would switch it on.
    const SceneObject* parent = target_->Parent();
    auto* list = parent ? parent->GetInParents<engine::ScrollView>() : nullptr;
    lockScrollView = list && list->IsEnabled() ? list : nullptr;
    if (lockScrollView) lockScrollView->SetEnabled(false);
  }

  bool IsUsed() const {
    const auto isClicked = [](const OpenedButton& one) {
      return one.button && one.button->isOnClick;
    };
    // The order matters: a target that has gone must be ruled out before it is asked anything.
    return !target_ || !target_->IsShown() || HasMoved() || TutorialController::tutorialEvent ||
           std::ranges::any_of(buttons_, isClicked);
  }

  // Switches off only those buttons that were off before. It empties what it restores, so a second
  // call is harmless.
  void RestoreTarget() {
    for (const auto& [button, wasEnabled] : buttons_) {
      if (button && !wasEnabled) button->SetEnabled(false);
    }
    buttons_.clear();
    if (lockScrollView) lockScrollView->SetEnabled(true);
    lockScrollView = nullptr;
  }

  Ref<SceneObject> target_;
  Vector3 place_;
  std::vector<OpenedButton> buttons_;
  Ref<engine::ScrollView> lockScrollView;
};

// Marks a cell of the map, counted from a figure, for the next TutorialRestrictScreen.
struct TutorialMapObjectSelector : TutorialBehavior {
  std::string focusOnObject, parent;
  int32_t xpos = 0, ypos = 0;

  engine::Routine Run() override {
    if (parent == "01.base" && focusOnObject.empty()) focusOnObject = "PlayerDispManager";
    // Run overwrites the fields with the limited values: 5 across becomes 3, -6 up becomes -4.
    xpos = std::clamp(xpos, -3, 3);
    ypos = std::clamp(ypos, -4, 4);
    // Removed at once, so that no old cell is left for the next spotlight if the parent is not
    // found.
    if (TutorialController::selectObject) TutorialController::selectObject->DestroyNow();
    if (SceneObject* holder = engine::Scenes::Find(parent)) {
      SceneObject* cell = SceneObject::Create("TutorialTarget", holder);
      if (!focusOnObject.empty()) {
        const SceneObject* focus = engine::Scenes::Find(focusOnObject);
        // A figure that is named but not found puts the cell at the world's origin. With no name
        // the cell stays where Create put it.
        cell->SetWorldPosition(focus ? focus->WorldPosition() : Vector3());
      }
      // The focus is set in world space, the offset in that of the parent, 100 units a cell: xpos
      // 2 and ypos -1 add (200, -100, 0).
      cell->SetLocalPosition(cell->LocalPosition() +
                             Vector3{static_cast<float>(xpos), static_cast<float>(ypos), 0} * 100);
      cell->Add<engine::Widget>();
      // It only measures the hole: the touch is for the map below it.
      cell->Add<engine::BoxCollider>().SetEnabled(false);
      TutorialController::selectObject = cell;
    }
    co_return FinishTutorial(false);
  }
};

}  // namespace

// The names listed for each class, with label and alive from the base, make up the written form of
// the step.
void RegisterSpotlightSteps() {
  using Restrict = TutorialRestrictScreen;
  engine::Registry::Class<Restrict, TutorialBehavior>("TutorialRestrictScreen")
      .Fields<&Restrict::objectName, &Restrict::hierarchySize, &Restrict::checkUIButton,
              &Restrict::sizeOffset, &Restrict::showCursor, &Restrict::showBalloon,
              &Restrict::balloonWidth, &Restrict::balloonString, &Restrict::showCircle,
              &Restrict::touchWait, &Restrict::automaticWait, &Restrict::ballonOffset>();
  engine::Registry::Class<TutorialMapObjectSelector, TutorialBehavior>("TutorialMapObjectSelector")
      .Fields<&TutorialMapObjectSelector::focusOnObject, &TutorialMapObjectSelector::parent,
              &TutorialMapObjectSelector::xpos, &TutorialMapObjectSelector::ypos>();
}
