#pragma once

// Keeps one CustomButton for each entry of the account's list.

#include <vector>

#include "foundation/scene/Singletons.h"

class CustomButton;

class CustomButtonManager : public ScnSingleton<CustomButtonManager> {
 public:
  engine::Ref<engine::SceneObject> customButtonBase;

  void UpdateButtons();

  static void Register();

 private:
  std::vector<engine::Ref<CustomButton>> customButtons;  // it only grows
};
