#pragma once

#include "engine/object/SceneObject.h"

// The switch for the notification that stamina is full. Of its two objects one is shown.
class NotifyDialogManager : public engine::Component {
 public:
  static constexpr const char* kPreference = "notification_staminamax";  // true unless it is set

  engine::Ref<engine::SceneObject> notifyButtonON, notifyButtonOFF;

  void OnPushOn() { Choose(true); }
  void OnPushOff() { Choose(false); }

  void OnEnable() override;

  static void Register();

 private:
  void Show(bool on);
  void Choose(bool on);
};
