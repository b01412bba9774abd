/*
 * Shows stamina as a bar and a text. SetValue stores the target and starts the timer, OnFrame
 * brings the shown value nearer to it, and Show draws both parts.
 */
#include "home/top/StaminaBar.h"

#include <algorithm>
#include <cmath>

#include "engine/object/Registry.h"
#include "engine/system/Clock.h"
#include "masterdata/formats/CompositeFormat.h"

void StaminaBar::SetMax(int32_t value) {
  if (std::exchange(maxValue, value) != value && nowValue) Show(float(*nowValue), *nowValue);
}

void StaminaBar::SetValue(int32_t value) {
  const std::optional<int32_t> before = std::exchange(nowValue, value);
  if (before == value) return;
  if (before && tweenTime > 0) {
    tweenTimer = tweenTime;
  } else {
    Show(float(value), value);
  }
}

void StaminaBar::OnFrame() {
  if (tweenTimer <= 0) return;
  tweenTimer -= engine::Clock::DeltaTime();
  if (tweenTimer <= 0) return Show(float(*nowValue), *nowValue);
  // The start is what was shown last, so the run gains on its target: from 10 to 20, with 0.4 of
  // 0.5 seconds left, it shows 12. The cap keeps the surplus out until the last frame.
  const float fill =
      std::min(std::lerp(float(*nowValue), guageValue, tweenTimer / tweenTime), float(maxValue));
  Show(fill, int32_t(std::lround(fill)));
}

void StaminaBar::Show(float fill, int32_t number) {
  guageValue = std::min(fill, float(maxValue));
  // A maximum of 0 shows a full bar instead of dividing by it.
  guageBar->SetValue(maxValue > 0 ? guageValue / float(maxValue) : 1);
  updateText(number);
}

void StaminaBar::updateText(int32_t val) {
  // 120 of 100 reads 100+20/100, apart from the bracketed codes.
  labelValue->SetText(val <= maxValue
                          ? Composed("{0}/{1}", val, maxValue)
                          : Composed("{0}[FF88FF]+{1}[FFFFFF]/{0}", maxValue, val - maxValue));
}

void StaminaBar::Register() {
  engine::Registry::Class<StaminaBar, engine::Component>("StaminaBar")
      .Fields<&StaminaBar::tweenTime, &StaminaBar::labelValue, &StaminaBar::StaminaRest,
              &StaminaBar::guageBar>();
}
