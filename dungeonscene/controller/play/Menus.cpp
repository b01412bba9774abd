/*
 * Opens and closes the menus, windows and pages that lie over a running dungeon. Most methods
 * answer a button: they play the click, then show or hide a part or pass the request on to
 * WindowManager or HomeWindows. Parts that would overlap, such as the skill dialog or the message
 * window, are hidden on the way.
 */
#include "account/MonsterVorn.h"
#include "dungeonscene/bag/ItemMenuManager.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/controller/RunAccess.h"
#include "dungeonscene/controller/Scenery.h"
#include "dungeonscene/hud/HomeWindows.h"
#include "dungeonscene/hud/MessageLogWindow.h"
#include "dungeonscene/input/UIController.h"
#include "engine/ui/Button.h"
#include "foundation/Configure.h"
#include "foundation/ports/Port.h"
#include "services/device/Browser.h"
#include "services/device/LobiRecManager.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/dialogs/MessageBox.h"
#include "services/screens/WindowManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"
#include "webapi/URL.h"

namespace {

void Click() { SoundManager::PlaySE("button_on"); }

void ConfirmChosenVorn(const HomeWindows::Vorn& vorn) {
  // Agreeing takes the top frame off.
  MessageBox::Ask({"System:RUZUDUD_SELECT_VORN", {vorn->Name()}},
                  [] { WindowManager::PopFrame(); });
}

}  // namespace

void GameManager::OpenItemMenu(int is_open_menu) {
  if (MaySave()) run::Engine().StateSaveWaitTimes();
  UpdateStatusParam(0);
  parts::Show(dialogActiveSKill, false);
  // Callers may pass a bool: true becomes 1 and opens the menu, anything else goes straight to the
  // items.
  is_open_menu == 1 ? _itemManager->OpenForMenuDialog() : _itemManager->OpenItemMenuItem();
}

void GameManager::OpenVornMenu() {
  UpdateStatusParam(0);
  _itemManager->OpenItemMenuVorn();
  parts::Show(dialogActiveSKill, false);
}

void GameManager::OpenLogWindow() {
  // The same button closes the log. This comes before the checks below, so a waiting message
  // cannot keep it open.
  if (messageLogWindow->IsActive()) {
    Click();
    messageLogWindow->SetActive(false);
    parts::Show(buttonAuto, true);
    return AndroidBackKeyManager::Pop(Owner());
  }
  if (!parts::IsOpen(_uiController) || is_message_wait) return;
  Click();
  const Ref<MessageLogWindow> log = messageLogWindow->Get<MessageLogWindow>();
  // The text is fetched on opening; later messages show the next time.
  log->SetMessageText(logBuffer.getViewLog(100, true));
  messageLogWindow->SetActive(true);
  parts::Show(messageWindow, false);
  scenery::ShowControls(*this, false);
  parts::Show(buttonAuto, false);
  // Paired with the Pop on closing, so that the back key knows of the log just while it is open.
  AndroidBackKeyManager::Push(Owner(), "OpenLogWindow");
}

void GameManager::OpenMonsterDetail(std::shared_ptr<MonsterVorn> vorn) {
  const ObjectRef top = Util::UIFindName("Panel(60_TopEffect)");
  // Without a vorn nothing opens.
  if (vorn) Port<HomeWindows>::Get().OpenVornDetail(*top, vorn, HomeWindows::VornView::InRun);
}

void GameManager::SelectSacrificeVorn() {
  WindowManager::ClearAllFrame();
  // Laid down after the stack is cleared and before the chooser, which therefore has a frame
  // beneath it when it is popped.
  WindowManager::PushDummyFrame("Dummy");
  WindowManager::PushFrame("RuzududChangeVorn").Subscribe();
}

void GameManager::SelectChangeVorn() {
  WindowManager::PushFrame("WindowVornList?mode=ruzudud").Subscribe([](ObjectRef list) {
    // The list may fail to arrive. If it does come, the subscription to its picks ends with it.
    if (list)
      Port<HomeWindows>::Get().PickedVorns(*list).Subscribe(ConfirmChosenVorn).EndWith(list);
  });
}

void GameManager::OpenHelpPage() {
  Click();
  OpenInBrowser(Pelquin::URL::HomePage());
}

void GameManager::OpenShopPage() {
  Click();
  parts::Show(DialogShop, true);
}

void GameManager::CloseShopPage() {
  Click();
  parts::Show(DialogShop, false);
}

void GameManager::OnBackClick() { WindowManager::PopFrame(); }

void GameManager::NextUpload() {
  if (!Configure::GetBool("Lobi.Rec")) return;
  Click();
  LobiRecManager::Instance().Upload();
}

// The skill dialog and the message log do not count here.
bool GameManager::dialogActiveCheck() const {
  return parts::IsOpen(_dialogStair) || parts::IsOpen(_itemManager) ||
         parts::IsOpen(_dialogPickupVorn) || parts::IsOpen(_dialogVornList);
}
