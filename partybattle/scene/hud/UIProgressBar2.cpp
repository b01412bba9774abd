/*
 * Drives two fills from one value. SetRealValue stores it and starts the timer; OnLateFrame then
 * sets the front fill at once and the bar's own when progressUpdateTime is over, or in the same
 * frame after a rise.
 */
#include "partybattle/scene/hud/UIProgressBar2.h"

#include <algorithm>

#include "engine/object/Registry.h"
#include "engine/system/Clock.h"
#include "services/widgets/Parts.h"

void UIProgressBar2::SetRealValue(float value) {
  value = std::clamp(value, 0.0f, 1.0f);
  if (value == realValue) return;
  if (value > realValue) baseUpdateFlag = true;
  realValue = value;
  updateTimerFlag = true;
  // Each change starts the wait again, so quick blows end in one long trail.
  timer = 0;
}

void UIProgressBar2::ForceUpdate2() {
  // Looked up once and then kept.
  if (!mFG2 && foreground) {
    mFG2 = parts::Find<engine::Widget>(Owner(), foreground->Owner().name + "_Front");
  }
  if (mFG2) ShowIn(*mFG2, realValue);
}

void UIProgressBar2::OnLateFrame() {
  if (!updateTimerFlag) return;
  ForceUpdate2();
  timer += engine::Clock::DeltaTime();
  if (!baseUpdateFlag && timer < progressUpdateTime) return;
  baseUpdateFlag = updateTimerFlag = false;
  SetValue(realValue);
}

void UIProgressBar2::Register() {
  using C = UIProgressBar2;
  engine::Registry::Class<C, engine::ProgressBar>("UIProgressBar2")
      .ForScripts()
      .Fields<&C::progressUpdateTime>()
      .Property<&C::RealValue, &C::SetRealValue>("RealValue")
      .Operations<&C::ForceUpdate2>();
}
