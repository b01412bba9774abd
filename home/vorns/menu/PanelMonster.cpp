#include "home/vorns/menu/PanelMonster.h"

#include <utility>

#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "home/controller/SlidingPanel.h"
#include "services/screens/WindowManager.h"

void PanelMonster::Show(MODE mode) {
  disableAction = {};
  monsterMenuBeltManager->SetMode(mode);
  SlidingPanel::SlideIn(&Owner());
}

void PanelMonster::Hide() {
  disableAction = {};
  SlidingPanel::Hide(&Owner());
}

void PanelMonster::ClosePanel(std::function<void()> whenHidden) {
  if (!Owner().IsActive()) return;
  disableAction = std::move(whenHidden);
  SlidingPanel::SlideOut(&Owner());
}

void PanelMonster::PushAsFrame() {
  Hide();
  Owner().SetActive(true);
  const auto option = WindowManager::GetDefaultOption();
  option->DontDestroy = true;
  WindowManager::PushFrame(&Owner(), option);
}

void PanelMonster::OnDisable() {
  if (const auto action = std::exchange(disableAction, {})) action();
}

void PanelMonster::Register() {
  using C = PanelMonster;
  engine::Registry::Class<C, engine::Component>("PanelMonster")
      .Field("monsterMenuBeltManager", &C::monsterMenuBeltManager);
}
