/*
 * Moves a progress bar in two separate ways. StartAnimation plays the queued steps in a routine,
 * counting the label along with the bar, while SetFromToValue sets up a single move that OnFrame
 * carries out. Both write to the same bar, so they should not run at the same time.
 */
#include "partybattle/scene/result/UIProgressBarAnimation.h"

#include <algorithm>
#include <cmath>

#include "engine/object/Registry.h"
#include "engine/ui/ProgressBar.h"
#include "masterdata/formats/StringManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

// Play gets its own copy of the steps, so adding or clearing steps meanwhile does not disturb its
// loop.
void UIProgressBarAnimation::StartAnimation(float wait) { StartRoutine(Play(wait, animes)); }

engine::Routine UIProgressBarAnimation::Play(float wait, std::vector<barAnimation> steps) {
  constexpr float kStepSeconds = 0.3f;
  co_await engine::Seconds(wait);
  for (const barAnimation& step : steps) {
    if (step.obj_anim) {
      step.obj_anim->SetActive(true);
      SoundManager::PlaySE("playerLevelup");
      co_await engine::Seconds(kStepSeconds);
      continue;
    }
    parts::SetText(labelLevel, std::to_string(step.level));
    const float start = engine::Clock::Time();
    int now_point = step.from;
    // Else a new level that is reached exactly would keep the full bar of the old one.
    if (&step != &steps.front()) Show(step, now_point);
    while (now_point != step.to) {
      co_await engine::NextFrame();
      const double done = std::min(1.0f, (engine::Clock::Time() - start) / kStepSeconds);
      // Halfway through a step from 0 to 40 this gives 20. The cap at 1 brings the value exactly
      // to step.to, without which the loop would not end.
      now_point = int(step.from + std::trunc(done * (double(step.to) - step.from)));
      Show(step, now_point);
    }
  }
}

void UIProgressBarAnimation::Show(const barAnimation& step, int now_point) {
  // Handled first, as there is no threshold to take a share of.
  if (step.threshold == 0) {
    if (bar) bar->SetValue(1);
    return parts::SetText(labelValue, StringManager::T("System:VORN_EXP_MAX"));
  }
  if (bar) bar->SetValue(parts::Share(float(now_point), float(step.threshold)));
  parts::SetText(labelValue, std::to_string(now_point) + "/" + std::to_string(step.threshold));
}

void UIProgressBarAnimation::SetFromToValue(float from, float to, float duration, float delay) {
  bar->SetValue(from);
  src_value = from;
  dst_value = to;
  // The start lies in the future by the delay, and OnFrame leaves the bar at from until then.
  anim_start_time = engine::Clock::Time() + delay;
  anim_duration_time = duration;
  is_animation = true;
}

void UIProgressBarAnimation::OnFrame() {
  const float elapsed = engine::Clock::Time() - anim_start_time;
  if (!is_animation || !bar || elapsed < 0) return;
  // Cleared in the frame that reaches the duration, which then sets the exact end value. A
  // duration of 0 goes straight there and is never divided by.
  is_animation = elapsed < anim_duration_time;
  bar->SetValue(is_animation ? std::lerp(src_value, dst_value, elapsed / anim_duration_time)
                             : dst_value);
}

void UIProgressBarAnimation::Register() {
  using C = UIProgressBarAnimation;
  engine::Registry::Class<C, engine::Component>("UIProgressBarAnimation")
      .Fields<&C::bar>()
      .Operations<&C::ClearAnimation, &C::StartAnimation, &C::SetFromToValue>();
}
