#include "services/widgets/WidgetHelpers.h"

#include <algorithm>
#include <limits>

#include "engine/draw/Screen.h"
#include "engine/motion/FigurePlayer.h"
#include "engine/motion/Tween.h"
#include "engine/object/Registry.h"
#include "engine/screen/ScreenRoot.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/SpriteAnimation.h"

void Qwid_RenderQueueManager::OnAwake() { ssdm = Owner().Get<engine::FigureQueue>(); }

void Qwid_RenderQueueManager::OnFrame() {
  const auto* panel = Owner().Get<engine::Panel>();
  if (!ssdm || !panel || ssdm->offset == panel->StartingQueue()) return;
  ssdm->offset = panel->StartingQueue();
  ssdm->Refresh();
}

void QwidTweenRestart::OnEnable() {
  if (auto* tween = Owner().Get<engine::Tween>()) tween->Restart();
}

void QwidUtilScalableUIRoot::OnFrame() {
  auto* root = Owner().Get<engine::ScreenRoot>();
  if (!root || manualWidth <= 0 || manualHeight <= 0) return;
  const float ratio = static_cast<float>(int64_t{engine::Screen::Height()} * manualWidth) /
                      static_cast<float>(int64_t{engine::Screen::Width()} * manualHeight);
  root->height = static_cast<int>(manualHeight * std::max(ratio, 1.5f));
  root->minimumHeight = std::min(root->minimumHeight, 1);
  root->maximumHeight = std::numeric_limits<int32_t>::max();
}

void ResetQwidAnimation::ResetAnimations() {
  for (const auto& animation : spriteAnimations) {
    if (animation) animation->Restart();
  }
}

void RegisterWidgetHelpers() {
  using engine::Component, engine::Registry;
  Registry::Class<Qwid_RenderQueueManager, Component>("Qwid_RenderQueueManager");
  Registry::Class<QwidTweenRestart, Component>("QwidTweenRestart");
  Registry::Class<QwidUtilScalableUIRoot, Component>("QwidUtilScalableUIRoot")
      .Fields<&QwidUtilScalableUIRoot::manualWidth, &QwidUtilScalableUIRoot::manualHeight>();
  Registry::Class<ResetQwidAnimation, Component>("ResetQwidAnimation")
      .Fields<&ResetQwidAnimation::spriteAnimations>()
      .Operations<&ResetQwidAnimation::ResetAnimations>();
  Registry::Class<SetNextButton, Component>("SetNextButton")
      .Operations<&SetNextButton::MySetActive>();
  Registry::Class<DispChildCount, Component>("DispChildCount")
      .Fields<&DispChildCount::labelCount, &DispChildCount::prefix>();
}
