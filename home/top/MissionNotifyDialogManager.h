#pragma once

// The switch for the fairy's notices of achieved quests.

#include "engine/object/SceneObject.h"

class MissionNotifyDialogManager : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> notifyButtonON, notifyButtonOFF;

  void OnPushOn() { Switch(true); }
  void OnPushOff() { Switch(false); }
  void Switch(bool isOn);

  void OnEnable() override;

  static void Register();
};
