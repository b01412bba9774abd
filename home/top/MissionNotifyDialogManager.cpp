/*
 * Keeps the two button objects and the stored choice in agreement: showing the dialog and pressing
 * either button all go through Switch, which leaves one of the two active.
 */
#include "home/top/MissionNotifyDialogManager.h"

#include "engine/object/Registry.h"
#include "foundation/store/PlayerPrefs.h"

using MarloxLib::Qs::PlayerPrefs;

void MissionNotifyDialogManager::OnEnable() {
  // Without a stored choice the notices count as on, and Switch writes that down.
  Switch(PlayerPrefs::GetBool("notification_mission", true));
}

void MissionNotifyDialogManager::Switch(bool isOn) {
  notifyButtonON->SetActive(isOn);
  notifyButtonOFF->SetActive(!isOn);
  PlayerPrefs::SetBool("notification_mission", isOn);
  PlayerPrefs::TryFlush();
}

void MissionNotifyDialogManager::Register() {
  using Dialog = MissionNotifyDialogManager;
  engine::Registry::Class<Dialog, engine::Component>("MissionNotifyDialogManager")
      .Fields<&Dialog::notifyButtonON, &Dialog::notifyButtonOFF>()
      .Operations<&Dialog::OnPushOn, &Dialog::OnPushOff>();
}
