#pragma once

#include "engine/object/Component.h"

// On the button of a difficulty: marks it when the preferences say that it has been cleared.
class CheckClearDungeon : public engine::Component {
 public:
  int difficulty = 0;
  engine::Ref<engine::SceneObject> objectClear;

  void OnEnable() override;
  void OnStart() override;
  static void Register();
};
