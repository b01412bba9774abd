/*
 * Keeps a stored switch and two objects in step: enabling reads the preference, and a push shows
 * the new state before it is stored.
 */
#include "account/dialogs/NotifyDialogManager.h"

#include "engine/object/Registry.h"
#include "foundation/store/PlayerPrefs.h"

void NotifyDialogManager::OnEnable() {
  Show(MarloxLib::Qs::PlayerPrefs::GetBool(kPreference, true));
}

void NotifyDialogManager::Show(bool on) {
  notifyButtonON->SetActive(on);
  notifyButtonOFF->SetActive(!on);
}

void NotifyDialogManager::Choose(bool on) {
  Show(on);
  MarloxLib::Qs::PlayerPrefs::SetBool(kPreference, on);
  // Flushed with each push, so the choice does not wait for a later save.
  MarloxLib::Qs::PlayerPrefs::TryFlush();
}

void NotifyDialogManager::Register() {
  using Self = NotifyDialogManager;
  engine::Registry::Class<Self, engine::Component>("NotifyDialogManager")
      .Fields<&Self::notifyButtonON, &Self::notifyButtonOFF>()
      .Operations<&Self::OnPushOn, &Self::OnPushOff>();
}
