/*
 * Adds up the time a button is held, frame by frame, and reports once when it passes kSeconds.
 */
#include "home/vorns/cells/LongPress.h"

#include "engine/object/SceneObject.h"
#include "engine/system/Clock.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "services/ports/TutorialState.h"

bool LongPress::Step(engine::SceneObject& object) {
  auto* button = object.Get<engine::Button>();
  // Letting go clears everything, including hasFired_, so the next press can fire again.
  if (!button || !button->IsPressed() || TutorialState::isTutorial) {
    *this = {};
    return false;
  }
  const auto* list = object.GetInParents<engine::ScrollView>();
  // A finger that rests on a list drags it too, though by nothing.
  const engine::Vector3 place = list ? list->Owner().LocalPosition() : engine::Vector3();
  // Any change of the list's place starts the count again from 0.
  const bool hasMoved = std::exchange(listPlace_, place) != place;
  pressTime_ = hasMoved ? 0 : pressTime_ + engine::Clock::DeltaTime();
  if (hasFired_ || pressTime_ <= kSeconds) return false;
  hasFired_ = true;
  return true;
}
