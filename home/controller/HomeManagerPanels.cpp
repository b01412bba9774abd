// Closing panels, the way back, and the small dialogs of the home scene.

#include "account/UserData.h"
#include "engine/object/Registry.h"
#include "engine/ui/Label.h"
#include "foundation/store/PlayerPrefs.h"
#include "home/controller/HomeManager.h"
#include "home/controller/SlidingPanel.h"
#include "home/options/CodeDialogs.h"
#include "home/shop/ShopManager.h"
#include "home/top/FooterButtonManager.h"
#include "home/top/HomeLevelDialogManager.h"
#include "home/top/TrophyDialogManager.h"
#include "home/top/WindowBackManager.h"
#include "home/vorns/box/MonsterManager.h"
#include "home/vorns/detail/MonsterDetailManager.h"
#include "home/vorns/menu/PanelMonster.h"
#include "home/vorns/merge/MergePlayManager.h"
#include "home/vorns/party/PanelBeltDialog.h"
#include "masterdata/formats/CompositeFormat.h"
#include "masterdata/formats/StringManager.h"
#include "scripting/tutorials/stories/StoryManager.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/dialogs/DialogController.h"
#include "services/movies/MoviePlayerManager.h"
#include "services/offers/FiveRocks.h"
#include "services/screens/WindowManager.h"
#include "services/sound/SoundManager.h"

void HomeManager::SetBackButton(bool is_active) { buttonBack->SetActive(is_active); }
bool HomeManager::IsButtonBack() { return buttonBack->IsActive(); }

void HomeManager::CloseDialog(bool goto_home) {
  if (std::exchange(is_back_mode, false) && backToScreenNo != SCREEN::TOP) {
    const SCREEN target = backToScreenNo;
    target == SCREEN::SELECT_DUNGEON_NORMAL ? OpenAreaSelect() : OpenDungeonSelect();
    if (target == SCREEN::CONFIRM_EQUIP) OpenBeltDialog();
    return;
  }
  CloseVornScreens();
  backToScreenNo = SCREEN::TOP;
  if (std::exchange(isPracticeFromOptions_, false))
    FooterButtonManager::Instance()->SetFooterEnable();
  WindowManager::ClearAllFrame();
  if (friendRoomListDialog && friendRoomListDialog->IsShown()) ExitFriendGachaAll();
  CloseShop();
  for (const Object& panel : {panelDungeonSelect, panelEventSelect, panelTutorialSelect,
                              panelDifficultySelect, panelGacha, panelOption}) {
    SlidingPanel::SlideOut(panel);
  }
  if (panelPresentBox) panelPresentBox->SetActive(false);
  if (!IsWebViewOpen()) AndroidBackKeyManager::Pop(Owner());

  if (goto_home) {
    updateUserAll(false);
    updateHeader(StringManager::T("System:HOME_TITLE"));
    SetGuide("");
    ShowInformation(true);
    SetBackButton(false);
    windowBack->StartFadeOut();
    FooterButtonManager::Instance()->OnSelectingButton(FooterButtonManager::kHome);
  }
  updateStaminaInfo(true);
}

PanelMonster& HomeManager::VornMenu() const {
  return *engine::Ref(panelMonsterMenu->Get<PanelMonster>());
}

PanelBeltDialog& HomeManager::PartyDialog() const {
  return *engine::Ref(panelBeltDialog->Get<PanelBeltDialog>());
}

void HomeManager::CloseVornScreens() {
  _monsterManager->_detailManager->CloseWindow();
  VornMenu().ClosePanel();
  PartyDialog().ClosePanel(true);
  _monsterManager->IsCustomSoul = false;
}

void HomeManager::CloseShop() {
  if (!SlidingPanel::IsOpen(panelShop)) return;
  SlidingPanel::SlideOut(panelShop);
  _shopManager->CloseEmeraldMenu(false);
  dialogBuyTicketList->Get<GeneralDialogManager>()->OnCheckAndClose();
}

void HomeManager::OnBackButton() {
  SoundManager::PlaySE("cancel");
  if (GoBackInVornScreens()) return;
  StoryManager& stories = *StoryManager::Instance();
  if (stories.objectStroyList && stories.objectStroyList->IsShown())
    return stories.CloseStoryList();
  if (SlidingPanel::IsOpen(panelOption) || !GoBackInPanels()) CloseDialog(true);
}

bool HomeManager::GoBackInVornScreens() {
  if (_mergeObj) {
    if (_mergeObj->IsShown()) _mergeObj->Get<MergePlayManager>()->Close();
  } else if (_monsterManager->_detailManager->IsOpen()) {
    _monsterManager->_detailManager->CloseWindow();
  } else if (SlidingPanel::IsOpen(panelMonsterMenu)) {
    _monsterManager->OnBackButton();
  } else {
    return false;
  }
  return true;
}

bool HomeManager::GoBackInPanels() {
  if (SlidingPanel::IsOpen(panelTutorialSelect)) {
    CloseTutorialOption();
  } else if (panelBeltDialog->IsActive()) {
    PartyDialog().ClosePanel(false);
    updateHeader(StringManager::T("System:DUNGEON_SELECT"));
  } else if (SlidingPanel::IsOpen(panelDifficultySelect)) {
    lastSelectEvent ? BackToEventSelect() : BackToAreaSelect();
  } else if (SlidingPanel::IsOpen(panelShop) && _shopManager->IsEmeraldMenuOpen()) {
    _shopManager->SetTopMenuMode();
  } else if (WindowManager::HasFrame()) {
    WindowManager::PopFrame();
  } else {
    return false;
  }
  return true;
}

void HomeManager::OpenBeltDialog() {
  ShowTitle("System:DUNGEON_READY_CONFIRM_TITLE", "System:DUNGEON_READY_CONFIRM_INFO");
  PartyDialog().Show(PanelBeltDialog::SHOW_MODE::MonsterSword_DialogMode);
  backToScreenNo = SCREEN::CONFIRM_EQUIP;
}

void HomeManager::CloseBeltDialog() {
  SetGuide(StringManager::T("System:DUNGEON_DUNGEON_SELECT_INFO"));
  backToScreenNo = SCREEN::SELECT_DIFFICULTY;
  SoundManager::PlaySE("button_on");
}

void HomeManager::SetActiveAnchorUI(bool is_active) {
  anchorUITop->SetActive(is_active);
  anchorUIBottom->SetActive(is_active);
}

// --- small dialogs ---

void HomeManager::OpenDialogLotsMaxError(bool vorn_equal) {
  (vorn_equal ? DialogLotsMaxError : DialogLotsMaxOverError)->Get<GeneralDialogManager>()->OnOpen();
}

void HomeManager::OpenResultDialog(const std::string& header, const std::string& body,
                                   bool need_special) {
  labelResultHeader->SetText(header);
  labelResultBody->SetText(body);
  DialogController& dialog = *panelResultDialog->Get<DialogController>();
  dialog.OpenDialog();
  dialog.NeedSpecialCutin = need_special;
}

void HomeManager::OpenNoEmeraldDialog() { _noEmeraldDialog->OnOpen(); }
void HomeManager::OpenNoScaleDialog() { _noScaleDialog->OnOpen(); }

void HomeManager::PushHome() {
  if (disableClickHome) return;
  const UserData& user = UserData::Instance();
  homeLevelDialog->Number->SetText(Composed("[880000]{0}\n[000088]{1}\n[008800]{2}",
                                            user.HouseLevel, user.Exp,
                                            std::max(user.NextExpTotal - user.Exp, 0)));
  homeLevelDialog->OnOpen();
  FiveRocks::TrackEvent("button", "house", "", "", 1);
}

void HomeManager::PushTrophy() {
  if (disableClickHome) return;
  trophyDialog->MaxSoul->SetText(std::to_string(UserData::Instance().Trophy.Ruzudud.MaxSoul));
  trophyDialog->OnOpen();
}

void HomeManager::OnInviteDialog() { inviteDialogManager->Get<CodeDialog>()->startDialog(); }

void HomeManager::OnInviteDialogClose() {
  using MarloxLib::Qs::PlayerPrefs;
  if (!isTutorial) return;
  PlayerPrefs::SetInt("difficulty", -1);
  PlayerPrefs::Flush();
  SoundManager::StopBGM();
  StartRoutine(nextSceneDirect());
}

void HomeManager::OnActionPlayMovie(const std::string& filename, const std::string& param) {
  MoviePlayerManager::Instance()->PlayForHome(filename, param);
}

void HomeManager::RegisterPanels(Members& members) {
  members.Property<&HomeManager::IsButtonBack>("IsButtonBack")
      .Operations<&HomeManager::SetBackButton, &HomeManager::SetBackMode, &HomeManager::CloseDialog,
                  &HomeManager::OnBackButton, &HomeManager::OpenBeltDialog,
                  &HomeManager::CloseBeltDialog, &HomeManager::SetActiveAnchorUI,
                  &HomeManager::OpenDialogLotsMaxError, &HomeManager::OpenResultDialog,
                  &HomeManager::OpenNoEmeraldDialog, &HomeManager::OpenNoScaleDialog,
                  &HomeManager::PushHome, &HomeManager::PushTrophy, &HomeManager::OnInviteDialog,
                  &HomeManager::OnInviteDialogClose, &HomeManager::OnActionPlayMovie>()
      .Operation<&HomeManager::OnActionPlayMovie>("OnActionPlayNativePlayer");
}
