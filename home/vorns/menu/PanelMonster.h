#pragma once

// The vorn menu of the home scene: a panel that slides in with the vorn box on it. This folder has
// the panel and what its top shows, the current party and the bonus of the day.

#include <functional>

#include "engine/object/Component.h"
#include "home/vorns/menu/MonsterMenuBeltManager.h"

class PanelMonster : public engine::Component {
 public:
  using MODE = MonsterMenuBeltManager::MODE;

  engine::Ref<MonsterMenuBeltManager> monsterMenuBeltManager;

  void Show(MODE mode);
  void Hide();                                             // at once
  void ClosePanel(std::function<void()> whenHidden = {});  // slides out
  void PushAsFrame();                                      // it stays in the scene afterwards
  MODE Mode() const { return monsterMenuBeltManager->GetMode(); }

  void OnDisable() override;

  static void Register();

 private:
  std::function<void()> disableAction;
  bool isFrame_ = false;  // the stack of frames moves it meanwhile
};
