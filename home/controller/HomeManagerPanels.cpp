// Closing panels, the way back, and the small dialogs of the home scene.

#include <algorithm>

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
#include "services/ports/TutorialState.h"
#include "services/screens/WindowManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

// Keeps one ordered table of the home scene's panels and derives from it which tab is open, what
// the back key does and how everything is closed. A back press goes to an open merge scene first,
// then to the first open row with a step of its own, then to the frame stack, and finally to
// CloseDialog. CloseDialog either returns to a remembered dungeon screen or clears panels and
// frames and resets the home top. The two share is_back_mode and backToScreenNo, which the party
// dialog updates as it opens and closes. The small dialogs at the end stand outside the table.
void HomeManager::SetBackButton(bool is_active) { buttonBack->SetActive(is_active); }
bool HomeManager::IsButtonBack() { return buttonBack->IsActive(); }

// Whatever can be open on the home scene, the uppermost first. This is the only place that knows:
// the back key, CloseDialog, the tabs of the footer and the departure all go through it, so a new
// panel needs no more than its row. Frames lie on a stack of their own, below the panels that have
// a way back of their own.
struct HomeManager::HomePanel {
  // A function and not a stored object, because some panels are reached through another manager
  // and may not exist yet. It is asked afresh on each use.
  std::function<Object(const HomeManager&)> object;
  std::string_view tab = "";               // of the footer, which opens it
  // A row without this is passed over by OnBackButton even while its panel is open, so the press
  // falls through to the frames below.
  void (*goBack)(HomeManager&) = nullptr;  // one step; none leads to the home top
  void (*close)(HomeManager&) = nullptr;   // none slides it out

  bool IsOpen(const HomeManager& home) const { return SlidingPanel::IsOpen(object(home)); }
};

// The table is built on the first call and then shared, so its functions capture nothing and get
// the controller as an argument.
const std::vector<HomeManager::HomePanel>& HomeManager::Panels() {
  using Home = HomeManager;
  using Footer = FooterButtonManager;
  const auto detail = [](const Home& home) -> Object {
    return home._monsterManager->_detailManager->Owner().Parent();
  };
  const auto closeDetail = [](Home& home) { home._monsterManager->_detailManager->CloseWindow(); };
  const auto closeDrawn = [](Home& home) {
    home.DialogMonsterDetail->GetInChildren<MonsterDetailManager>(true)->CloseWindow();
  };
  const auto storyList = [](const Home&) -> Object {
    // Without a StoryManager the row yields a null object. The row's other functions use the
    // manager untested, so they may run only after IsOpen has said yes.
    const StoryManager* stories = StoryManager::Instance();
    return stories ? stories->objectStroyList : nullptr;
  };
  const auto backToOptions = [](Home& home) {
    // The option panel is still there underneath, so only its title needs putting back.
    StoryManager::Instance()->CloseStoryList();
    home.ShowTitle("System:OPTION_TITLE", "System:OPTION_INFO");
  };
  const auto backToDungeons = [](Home& home) {
    home.PartyDialog().ClosePanel(false);
    home.updateHeader(StringManager::T("System:DUNGEON_SELECT"));
  };
  // The difficulty list is reached from events as well as areas; lastSelectEvent remembers which,
  // and the step back follows it.
  const auto backToAreas = [](Home& home) {
    home.lastSelectEvent ? home.BackToEventSelect() : home.BackToAreaSelect();
  };
  const auto emeraldMenu = [](const Home& home) { return home._shopManager->panelEmerald; };
  // Order matters, as the back key takes the first open row that has a step. With a vorn's detail
  // over the monster menu, one press closes the detail and the next reaches the menu. Likewise the
  // emerald menu must stand before the shop, or it could not be left on its own.
  static const std::vector<HomePanel> panels = {
      {detail, "", closeDetail, closeDetail},
      {&Home::DialogMonsterDetail, "", closeDrawn, closeDrawn},
      {&Home::panelMonsterMenu, Footer::kMonster,
       [](Home& home) { home._monsterManager->OnBackButton(); },
       [](Home& home) { home.VornMenu().ClosePanel(); }},
      {storyList, "", backToOptions,
       [](Home&) { StoryManager::Instance()->objectStroyList->SetActive(false); }},
      {&Home::panelOption, Footer::kOption, [](Home& home) { home.CloseDialog(true); }},
      {&Home::panelPresentBox, "", [](Home& home) { home.ClosePresentBox(); },
       [](Home& home) { home.panelPresentBox->SetActive(false); }},
      {&Home::panelTutorialSelect, "", [](Home& home) { home.CloseTutorialOption(); }},
      {&Home::panelBeltDialog, "", backToDungeons},
      {&Home::panelDifficultySelect, "", backToAreas},
      {emeraldMenu, "", [](Home& home) { home._shopManager->SetTopMenuMode(); },
       [](Home&) {}},  // with the shop
      {&Home::panelShop, Footer::kShop, nullptr, &Home::CloseShop},
      {&Home::panelGacha, Footer::kGacha},
      {&Home::panelDungeonSelect, Footer::kDungeon},
      {&Home::panelEventSelect},
  };
  return panels;
}

// Takes the controller as an argument to fit the table's close column. The emerald menu and the
// ticket list go with the shop.
void HomeManager::CloseShop(HomeManager& home) {
  SlidingPanel::SlideOut(home.panelShop);
  home._shopManager->CloseEmeraldMenu(false);
  parts::Part<GeneralDialogManager>(*home.dialogBuyTicketList).OnCheckAndClose();
}

bool HomeManager::IsTabOpen(std::string_view tab) const {
  return std::ranges::any_of(
      Panels(), [&](const HomePanel& panel) { return panel.tab == tab && panel.IsOpen(*this); });
}

void HomeManager::ClosePanels() {
  PartyDialog().ClosePanel(true);  // saves, also while it has made way for the vorn box
  for (const HomePanel& panel : Panels()) {
    // Rows that are not open are skipped, so no close function runs on a panel that is missing or
    // already shut.
    if (!panel.IsOpen(*this)) continue;
    panel.close ? panel.close(*this) : SlidingPanel::SlideOut(panel.object(*this));
  }
  // An open web view keeps its back key entry.
  if (!IsWebViewOpen())
    AndroidBackKeyManager::Pop(Owner());  // the back key belonged to one of them
  _monsterManager->IsCustomSoul = false;
}

// The abrupt counterpart of ClosePanels: it goes over every row, open or not, runs none of the
// close functions and leaves the back key stack alone.
void HomeManager::HidePanels() {
  VornMenu().Hide();  // these two forget what they were to do
  PartyDialog().Hide();
  for (const HomePanel& panel : Panels()) SlidingPanel::Hide(panel.object(*this));
}

void HomeManager::CloseDialog(bool goto_home) {
  // Back mode is good for one call. The exchange comes first in the condition, so the flag is
  // cleared even when the target is TOP and the normal closing follows.
  if (std::exchange(is_back_mode, false) && backToScreenNo != SCREEN::TOP) {
    // Copied first because the calls below may change backToScreenNo; OpenBeltDialog certainly
    // does.
    const SCREEN target = backToScreenNo;
    // SELECT_DUNGEON_NORMAL opens the areas and any other target the dungeon list. CONFIRM_EQUIP
    // thus takes two steps, the dungeon list and then the party dialog on top of it.
    target == SCREEN::SELECT_DUNGEON_NORMAL ? OpenAreaSelect() : OpenDungeonSelect();
    if (target == SCREEN::CONFIRM_EQUIP) OpenBeltDialog();
    return;
  }
  ClosePanels();
  backToScreenNo = SCREEN::TOP;
  if (std::exchange(isPracticeFromOptions_, false))
    FooterButtonManager::Instance()->SetFooterEnable();
  WindowManager::ClearAllFrame();
  if (friendRoomListDialog && friendRoomListDialog->IsShown()) ExitFriendGachaAll();
  if (!TutorialState::isTutorial) RestoreTutorialBoxVorn();  // a lesson can be left before it does

  // With false, the header, guide and footer are left for the caller to set; the stamina display
  // is refreshed either way.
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

void HomeManager::OnBackButton() {
  SoundManager::PlaySE("cancel");
  // While a merge object exists it takes every back press. If it is not shown, the press is
  // swallowed and nothing beneath reacts.
  if (_mergeObj) {
    if (_mergeObj->IsShown()) parts::Part<MergePlayManager>(*_mergeObj).Close();
    return;
  }
  const auto takesKey = [this](const HomePanel& panel) {
    return panel.goBack && panel.IsOpen(*this);
  };
  const auto top = std::ranges::find_if(Panels(), takesKey);
  if (top != Panels().end()) {
    top->goBack(*this);
  } else if (WindowManager::HasFrame()) {
    WindowManager::PopFrame();
  } else {
    CloseDialog(true);
  }
}

void HomeManager::OpenBeltDialog() {
  ShowTitle("System:DUNGEON_READY_CONFIRM_TITLE", "System:DUNGEON_READY_CONFIRM_INFO");
  PartyDialog().Show(PanelBeltDialog::SHOW_MODE::MonsterSword_DialogMode);
  // Remembered so that CloseDialog in back mode can bring this dialog up again.
  backToScreenNo = SCREEN::CONFIRM_EQUIP;
}

// Puts back the guide and the remembered screen but does not hide the dialog itself.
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
  DialogController& dialog = parts::Part<DialogController>(*panelResultDialog);
  dialog.OpenDialog();
  // Written on every opening, so the wish of an earlier result does not carry over.
  dialog.NeedSpecialCutin = need_special;
}

void HomeManager::OpenNoEmeraldDialog() { _noEmeraldDialog->OnOpen(); }
void HomeManager::OpenNoScaleDialog() { _noScaleDialog->OnOpen(); }

void HomeManager::PushHome() {
  if (disableClickHome) return;
  const UserData& user = UserData::Instance();
  // The third figure is the experience still missing: a total of 500 with 340 gained shows 160.
  // The lower bound of 0 keeps it from going negative once the total is passed.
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

void HomeManager::OnInviteDialog() { parts::Part<CodeDialog>(*inviteDialogManager).startDialog(); }

void HomeManager::OnInviteDialogClose() {
  using MarloxLib::Qs::PlayerPrefs;
  // Outside the tutorial, closing the dialog has no further effect. Within it, the difficulty is
  // stored and flushed before the next scene is started.
  if (!isTutorial) return;
  PlayerPrefs::SetInt("difficulty", -1);
  PlayerPrefs::TryFlush();
  SoundManager::StopBGM();
  StartRoutine(nextSceneDirect());
}

void HomeManager::OnActionPlayMovie(const std::string& filename, const std::string& param) {
  MoviePlayerManager::Instance()->PlayForHome(filename, param);
}

void HomeManager::RegisterPanels(Members& members) {
  // IsButtonBack is offered as a property, the rest as operations. "OnActionPlayNativePlayer" is a
  // second name for OnActionPlayMovie.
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
