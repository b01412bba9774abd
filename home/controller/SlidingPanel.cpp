/*
 * Both directions run through one helper, which sets the close flag before it plays the position
 * tween. The same flag later tells a panel that is leaving from one that is open.
 */
#include "home/controller/SlidingPanel.h"

#include "engine/motion/Tweens.h"
#include "engine/object/SceneObject.h"
#include "services/widgets/MoveEndClose.h"

namespace {

void Slide(engine::SceneObject& panel, bool isIn, float delay) {
  panel.GetOrAdd<MoveEndClose>().isClose = !isIn;
  auto& tween = panel.GetOrAdd<engine::PositionTween>();
  tween.delay = delay;
  tween.Play(isIn);
}

}  // namespace

void SlidingPanel::SlideIn(const Panel& panel, float delay) {
  if (!panel) return;
  panel->SetActive(true);
  Slide(*panel, true, delay);
}

void SlidingPanel::SlideOut(const Panel& panel) {
  if (IsOpen(panel)) Slide(*panel, false, 0);
}

void SlidingPanel::Hide(const Panel& panel) {
  if (!panel) return;
  // Brings the tween back to its start, which a later SlideIn relies on.
  if (auto* tween = panel->Get<engine::PositionTween>()) tween->Reset();
  panel->SetActive(false);
}

bool SlidingPanel::IsOpen(const Panel& panel) {
  if (!panel || !panel->IsActive()) return false;
  const auto* end = panel->Get<MoveEndClose>();
  // Without the flag component the panel has never slid, so being active is enough.
  return !end || !end->isClose;
}
