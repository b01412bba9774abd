/*
 * Runs a panel with two numbers. The combo changes at once and plays its clip, while the fever
 * points climb to their new value over upDurationTime seconds. SetFeverPoint notes start, goal and
 * time; OnFrame works out the number to show, and settles fever_point on the goal when the time is
 * up.
 */
#include "partybattle/scene/tower/OverKillManager.h"

#include "engine/motion/ClipPlayer.h"
#include "engine/motion/Tweens.h"
#include "engine/object/Registry.h"
#include "engine/system/Clock.h"
#include "engine/ui/Label.h"

void OverKillManager::StartOverKillMode() { Owner().SetActive(true); }

void OverKillManager::EndOverKillMode() { Owner().SetActive(false); }

void OverKillManager::SetComboNumber(int combo) {
  if (combo == combo_num) return;
  combo_num = combo;
  labelComboNum->SetText(std::to_string(combo));
  animationCombo->Stop();
  animationCombo->Play();
}

void OverKillManager::SetFeverPoint(int fever) {
  if (fever == fever_point) return;
  src_fever_point = fever_point;
  dst_fever_point = fever;
  upStartTime = engine::Clock::Time();
  labelFeverPoint->SetText(std::to_string(fever_point));
  if (auto* pop = labelFeverPoint->Owner().Get<engine::ScaleTween>()) pop->Restart();
}

void OverKillManager::OnFrame() {
  if (fever_point == dst_fever_point) return;
  const float elapsed = engine::Clock::Time() - upStartTime;
  int64_t shown = dst_fever_point;
  // A duration of 0 goes straight to the goal, so the division below is not reached with it.
  if (elapsed < upDurationTime) {
    const double way = double(dst_fever_point) - src_fever_point;
    // From 100 to 300 in one second, a quarter second gives 100 + 200 * 0.25 = 150. A lower goal
    // makes the way negative and counts down.
    shown = src_fever_point + int64_t(way * elapsed / upDurationTime);
  } else {
    fever_point = dst_fever_point;
  }
  labelFeverPoint->SetText(std::to_string(shown));
}

void OverKillManager::Register() {
  using C = OverKillManager;
  engine::Registry::Class<C, engine::Component>("OverKillManager")
      .Fields<&C::labelComboNum, &C::labelFeverPoint, &C::animationCombo, &C::upDurationTime>()
      .Operations<&C::StartOverKillMode, &C::EndOverKillMode, &C::SetComboNumber,
                  &C::SetFeverPoint>();
}
