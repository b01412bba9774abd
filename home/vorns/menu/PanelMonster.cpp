/*
 * Moves the panel's object in and out through SlidingPanel, or lends it to WindowManager as a
 * frame. While isFrame_ is set ClosePanel does nothing, and the next Show clears it and restores
 * the slide. The callback given to ClosePanel waits in disableAction until the object is disabled.
 */
#include "home/vorns/menu/PanelMonster.h"

#include <utility>

#include "engine/motion/Tweens.h"
#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "home/controller/SlidingPanel.h"
#include "services/screens/WindowManager.h"
#include "services/widgets/MoveEndClose.h"

namespace {

constexpr engine::Vector3 kOutOfSight{640, 0, 0};
constexpr float kSlideSeconds = 0.25f;

}  // namespace

void PanelMonster::Show(MODE mode) {
  // A callback left by a close that has not finished would otherwise run at some later disabling,
  // though the panel was shown again.
  disableAction = {};
  monsterMenuBeltManager->SetMode(mode);
  if (std::exchange(isFrame_, false)) {
    auto& tween = Owner().GetOrAdd<engine::PositionTween>();
    tween.from = kOutOfSight;
    tween.to = {};
    tween.duration = kSlideSeconds;
    tween.Reset();
  }
  SlidingPanel::SlideIn(&Owner());
}

void PanelMonster::Hide() {
  disableAction = {};
  SlidingPanel::Hide(&Owner());
}

void PanelMonster::ClosePanel(std::function<void()> whenHidden) {
  if (!Owner().IsActive() || isFrame_) return;
  disableAction = std::move(whenHidden);
  SlidingPanel::SlideOut(&Owner());
}

void PanelMonster::PushAsFrame() {
  // Hiding first also drops a waiting callback, so the change of role doesn't set it off.
  Hide();
  isFrame_ = true;
  Owner().GetOrAdd<MoveEndClose>().isClose = false;
  Owner().SetActive(true);
  const auto option = WindowManager::GetDefaultOption();
  option->DontDestroy = true;
  option->BackgroundColor = {0.5f, 0.5f, 0.5f, 1};
  WindowManager::PushFrame(&Owner(), option);
}

void PanelMonster::OnDisable() {
  // The member is emptied before the call, so the action runs once and may itself store a new one.
  if (const auto action = std::exchange(disableAction, {})) action();
}

void PanelMonster::Register() {
  using C = PanelMonster;
  engine::Registry::Class<C, engine::Component>("PanelMonster")
      .Fields<&C::monsterMenuBeltManager>();
}
