/*
 * Makes one word of input bits per update from the filtered touches or the head of the emulated
 * queue. The touches of the last update stay in raw_, which tells a new press from a held key.
 */
#include "dungeon/core/input/InputManager.h"

#include <algorithm>
#include <utility>

#include "dungeon/Run.h"
#include "engine/object/Registry.h"
#include "engine/system/Clock.h"

namespace RogueLib {

InputManager& InputManager::Instance() {
  static InputManager input;
  return input;
}

int InputManager::MoveBits(DIRECTION direction) {
  if (direction == DIRECTION::NONE) return 0;
  // SOUTHEAST steps to (1, 1) and gives kDown | kRight. NONE has to be gone by now, as adding it
  // would step west.
  const POINT step = POINT() + direction;
  return (step.y < 0 ? kUp : 0) | (step.y > 0 ? kDown : 0) | (step.x < 0 ? kLeft : 0) |
         (step.x > 0 ? kRight : 0);
}

void InputManager::OnUpdate() {
  constexpr int kOncePerPress = kAttack | kInventory | kShot;

  // Polling uses the touches up, also when they are then ignored.
  const int touched = run::Scene().PollInput() & ~filter_;
  // Stored before the early returns, so an attack key held through a wait does not count as a new
  // press afterwards.
  const int before = std::exchange(raw_, touched);
  word_ = 0;
  // Dash and turn held alone do not prolong the wait.
  if (isClearWait_ && IsPress(raw_)) return;
  isClearWait_ = false;
  if (!isActive_) return;

  // A queued word stands until it has been acted on, however often it is seen.
  word_ =
      IsEmurateing() ? emulated_.front() | (touched & kSkip) : touched & ~(before & kOncePerPress);
  // Stands still while input is inactive or waiting for release.
  skipWait_ = std::max(0.0f, skipWait_ - engine::Clock::DeltaTime());
}

void InputManager::NextEmurate() {
  if (IsEmurateing()) emulated_.pop_front();
}

void InputManager::Register() {
  using I = InputManager;
  engine::Registry::Class<I>("InputManager")
      .ForScripts()
      .Property<&I::Instance>("Instance")
      .Property<&I::IsActiveFlag>("IsActiveFlag")
      .Operations<&I::SetActive, &I::GetBuffer, &I::SetFilter, &I::ResetFilter, &I::WaitClearLock,
                  &I::SetSkipWait, &I::AddEmurate, &I::NextEmurate, &I::ClearEmurate,
                  &I::IsEmurateing>();
}

}  // namespace RogueLib
