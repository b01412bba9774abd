#pragma once

#include "engine/object/Component.h"

// Lets the player choose whether bursting vorns strike in quick succession.
class EffectSettingDialogManager : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> checkedOn, checkedOff;

  void OnPushOn() { Choose(true); }
  void OnPushOff() { Choose(false); }

  void OnEnable() override;
  static void Register();

 private:
  void Choose(bool fast);
  void Mark(bool fast);
};
