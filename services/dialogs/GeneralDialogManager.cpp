/*
 * Runs dialogs that are laid out in a scene, and leads from the home screen to the friends' draw.
 * OnOpen and OnClose show and hide the owner and keep its back key handler in step; two dialogs,
 * known by their object names, get an extra step. On the other path OnCheckNameOpen gets the
 * player's consent where it is needed, then startLocation checks the conditions and opens the
 * friend screen. OfferHelp explains a failed check and offers a help page.
 */
#include "services/dialogs/GeneralDialogManager.h"

#include "engine/object/Registry.h"
#include "foundation/Configure.h"
#include "foundation/ports/PlayerAccount.h"
#include "masterdata/formats/StringManager.h"
#include "services/device/LocationWrapper.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/dialogs/CommonDialog.h"
#include "services/dialogs/MessageBox.h"
#include "services/ports/HomeController.h"
#include "services/sound/SoundManager.h"

namespace {

// "System:VORN_ERROR" stands for the message, the same with "_TITLE" for its title.
void OfferHelp(const std::string& code, std::string_view helpSetting) {
  // The view is kept until the player answers, so the text behind it has to live that long; the
  // callers pass literals. The home screen is looked up only then, as it may have gone meanwhile.
  const auto answered = [helpSetting](int answer) {
    HomeController* home = Port<HomeController>::Find();
    if (answer == 0 && home) home->OpenUrl(Configure::Get(helpSetting, ""));
  };
  CommonDialog::Instance().Open2(StringManager::T(code + "_TITLE"), StringManager::T(code),
                                 answered, StringManager::T("System:HELP"),
                                 StringManager::T("System:CLOSE"));
}

}  // namespace

void GeneralDialogManager::OnOpen() {
  SoundManager::PlaySE("button_on");
  Owner().SetActive(true);
  AndroidBackKeyManager::Push(Owner(), "OnClose");
}

void GeneralDialogManager::OnClose() {
  SoundManager::PlaySE("button_on");
  Owner().SetActive(false);
  AndroidBackKeyManager::Pop(Owner());
  HomeController* home = Port<HomeController>::Find();
  // The dialog is recognised by its object's name, so renaming it in the layout would stop the
  // tutorial from starting here.
  if (home && Owner().name == "TutorialConfirmDialog") home->StartTutorial0();
}

// Leaves the back key alone, unlike OnOpen and OnClose.
void GeneralDialogManager::OnSwitch() {
  SoundManager::PlaySE("button_on");
  Owner().SetActive(!Owner().IsActive());
}

void GeneralDialogManager::OnSwitchDebug() {
  Configure::Condition("Dev", [this] { OnSwitch(); });
}

// Without a sound and without starting the tutorial, so that CloseAllIn can run it over many
// dialogs, shown or not.
void GeneralDialogManager::OnCheckAndClose() {
  if (!Owner().IsActive()) return;
  Owner().SetActive(false);
  AndroidBackKeyManager::Pop(Owner());
}

void GeneralDialogManager::CloseAllIn(engine::SceneObject& object) {
  for (auto* dialog : object.GetAllInChildren<GeneralDialogManager>(true))
    dialog->OnCheckAndClose();
}

void GeneralDialogManager::OnEnable() {
  // Push would add no handler while a tutorial runs, so this dialog uses the form that does so at
  // any time.
  if (Owner().name == "TutorialOverDialog") AndroidBackKeyManager::PushForce(Owner(), "OnClose");
}

void GeneralDialogManager::OnCheckNameOpen() {
  SoundManager::PlaySE("button_on");
  // The question comes only if DeferInitLocation is set and the player has not agreed yet.
  if (is_accept_location || !Configure::GetBool("DeferInitLocation")) {
    startLocation();
    return;
  }
  MessageBox::Ask("System:LOCATION_CONFIRM", this, [this] {
    // Remembered in this component, so that the next press goes straight on.
    is_accept_location = true;
    startLocation();
  });
}

// The first unmet condition decides: a player with neither a name nor a leader is only asked for
// the name, and has to come here again for the rest. Without a home screen nothing happens.
void GeneralDialogManager::startLocation() {
  HomeController* home = Port<HomeController>::Find();
  if (!home) return;
  PlayerAccount& account = Port<PlayerAccount>::Get();
  if (account.Name().empty()) {
    home->ShowInitName();
  } else if (!account.HasLeader()) {
    OfferHelp("System:VORN_ERROR", "Gacha.FriendGachaHelpVorn");
  } else if (!LocationWrapper::IsEnableByUser()) {
    OfferHelp("System:LOCATION_ERROR", "Gacha.FriendGachaHelp");
  } else {
    // Started only after all the checks, so that the device does not look for a place that cannot
    // be used yet.
    LocationWrapper::Start();
    home->openFriendTop();
  }
}

void GeneralDialogManager::Register() {
  engine::Registry::Class<GeneralDialogManager, engine::Component>("GeneralDialogManager")
      .Fields<&GeneralDialogManager::is_accept_location, &GeneralDialogManager::IsEnableBackKey>()
      .Operations<&GeneralDialogManager::OnOpen, &GeneralDialogManager::OnClose,
                  &GeneralDialogManager::OnSwitch, &GeneralDialogManager::OnSwitchDebug,
                  &GeneralDialogManager::OnCheckAndClose, &GeneralDialogManager::OnCheckNameOpen,
                  &GeneralDialogManager::startLocation>();
}
