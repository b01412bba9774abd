/*
 * Shows one present in full and passes deletion or its draw on to others. OpenDialog remembers the
 * present's Id rather than its place, because the account's list can change while the dialog is
 * open; Index finds the place again when a button is pressed. Each way out goes through OnClose,
 * which takes back the back-key entry that OpenDialog pushed.
 */
#include "home/presents/PresentDialogManager.h"

#include "account/UserData.h"
#include "engine/object/Registry.h"
#include "home/controller/HomeManager.h"
#include "home/presents/PresentListManager.h"
#include "masterdata/formats/StringManager.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/sound/SoundManager.h"

void PresentDialogManager::OpenDialog(int id, engine::Ref<PresentListManager> mgr, bool is_read,
                                      bool is_gacha) {
  const auto& presents = UserData::Instance().Presents;
  if (id < 0 || id >= std::ssize(presents)) return;
  presentId_ = presents[id]->Id;
  plm = mgr;
  labelStatus->SetActive(is_read);
  buttonGacha->SetActive(is_gacha);
  // A present that offers a draw cannot be deleted from here.
  buttonDelete->SetEnabled(!is_gacha);
  labelMessage->SetText(presents[id]->Message);
  Owner().SetActive(true);
  AndroidBackKeyManager::Push(Owner(), "OnClose");
}

int PresentDialogManager::Index() const {
  const auto& presents = UserData::Instance().Presents;
  const auto found = std::ranges::find(presents, presentId_, &UserData::Present::Id);
  return found == presents.end() ? -1 : int(found - presents.begin());
}

void PresentDialogManager::OnClose() {
  AndroidBackKeyManager::Pop(Owner());
  SoundManager::PlaySE("button_on");
  Owner().SetActive(false);
}

void PresentDialogManager::OnDelete() {
  OnClose();
  // If the present has gone meanwhile, Index gives -1 and DeletePresent returns at once.
  plm->DeletePresent(Index());
}

void PresentDialogManager::OnGacha() {
  OnClose();
  HomeManager& home = *HomeManager::Instance();
  // OnClose has taken off the dialog's entry, so this takes off the one pushed for the home.
  AndroidBackKeyManager::Pop(home.Owner());
  listManager->SetActive(false);
  home.updateHeader(StringManager::T("System:HOME_TITLE"));
  // The screen goes back to the home title even when the present is gone; only the draw is left
  // out.
  if (Index() >= 0) home.gachaPresentPlay(Index());
}

void PresentDialogManager::Register() {
  using Dialog = PresentDialogManager;
  engine::Registry::Class<Dialog, engine::Component>("PresentDialogManager")
      .ForScripts()
      .Fields<&Dialog::labelMessage, &Dialog::labelStatus, &Dialog::buttonGacha,
              &Dialog::buttonDelete, &Dialog::listManager>()
      .Operations<&Dialog::OpenDialog, &Dialog::OnDelete, &Dialog::OnClose, &Dialog::OnGacha>();
}
