#pragma once

#include "engine/object/Component.h"

// The bar with the buttons to wait, shoot and attack, which slides in from the side. It stays as
// the player left it, from run to run; tutorials begin with it closed.
class ActionButtonManager : public engine::Component {
 public:
  int fairy_button_mode = 0;  // 1: it leaves room for the fairy's button
  engine::Ref<engine::SceneObject> buttonOpen, buttonSet;

  void OnOpen();
  void OnClose();
  void SetFairyButtonMode(int mode);

  void OnStart() override;
  static void Register();

 private:
  void Choose(bool open);
  void Slide(bool open);

  bool isOpen_ = false;
};
