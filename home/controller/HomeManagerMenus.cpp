// The ways into the menus: what has to hold before one opens, and what the header says then.

#include "account/Progress.h"
#include "account/UserData.h"
#include "account/VornBackupData.h"
#include "engine/device/LocationService.h"
#include "engine/object/Registry.h"
#include "engine/stream/StreamWait.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "foundation/Configure.h"
#include "foundation/ObservableExtension.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "home/controller/HomeManager.h"
#include "home/controller/SlidingPanel.h"
#include "home/options/OptionManager.h"
#include "home/presents/PresentListManager.h"
#include "home/shop/ShopManager.h"
#include "home/top/FooterButtonManager.h"
#include "home/top/WindowBackManager.h"
#include "home/vorns/box/MonsterManager.h"
#include "home/vorns/menu/PanelMonster.h"
#include "home/vorns/party/PanelBeltDialog.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/tables/dungeon/AreaData.h"
#include "scripting/fairy/tips/TipsDialog.h"
#include "services/device/LocationWrapper.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/dialogs/CommonDialog.h"
#include "services/dialogs/GeneralDialogManager.h"
#include "services/dialogs/MessageBox.h"
#include "services/offers/pqAdsManager.h"
#include "services/ports/TutorialState.h"
#include "services/screens/WindowManager.h"
#include "services/sound/SoundManager.h"
#include "webapi/LockedCall.h"
#include "webapi/WebApiManager.h"

using MarloxLib::Qs::JsonExtension;

namespace {

using Footer = FooterButtonManager;

// The OnPushButtonGoto and GachaTo entries further down mostly end here. This code only hands the
// footer a tab name and opens no panel itself, so flags such as is_open_event_direct have to be
// set before the call.
void SwitchTo(std::string_view tab) { Footer::Instance()->OnChangeButton(tab); }

// friendRoomListDialog sits two levels below the object that is switched on and off as the room
// list. Opening, closing and the back key entry all go through this helper so that they mean the
// same object. Both parents must exist, as neither is tested.
engine::SceneObject& RoomListOf(const engine::SceneObject& list) {
  return *list.Parent()->Parent();
}

// The list's own dialog sees to it that the player has a name, a vorn and a place.
void OpenFriendDraw() {
  // A free function, though it is registered among the controller's operations; it therefore
  // fetches the controller through Instance().
  const auto& list = *engine::Ref(HomeManager::Instance())->friendRoomListDialog;
  engine::Ref(RoomListOf(list).Get<GeneralDialogManager>())->OnCheckNameOpen();
}

}  // namespace

// --- panels ---

void HomeManager::OpenShop() {
  ShowTitle("System:SHOP_TITLE", "System:SHOP_INFO");
  SlidingPanel::SlideIn(panelShop);
  windowBack->StartFadeIn();
  SoundManager::PlaySE("yousei_16_shop");
  // The exchange clears the request while reading it, so GachaToShopEmerald brings up the emerald
  // menu once and the next ordinary visit starts at the shop's own top.
  if (std::exchange(is_auto_emerald, false)) _shopManager->OpenEmeraldMenu();
}

void HomeManager::OpenOption() {
  ShowTitle("System:OPTION_TITLE", "System:OPTION_INFO");
  const UserData& user = UserData::Instance();
  // Either label may be absent from the scene. Those that exist are filled on every opening, so
  // they show the codes UserData holds now.
  if (optionSecretCode) optionSecretCode->SetText(user.SecretCode);
  if (optionUserNoLabel) optionUserNoLabel->SetText(std::to_string(user.UserCode));
  SlidingPanel::SlideIn(panelOption);
  windowBack->StartFadeIn();
}

// The shared entry for the plain, the sell and the merge way in. It always opens in the top mode;
// the other two change the mode afterwards.
void HomeManager::OpenMonsterMenu() {
  WindowManager::ClearAllFrame();
  // A party set aside for a lesson goes back before the menu is shown, so the player doesn't edit
  // the lesson's party.
  if (VornBackupData::Instance().EquipBackuped) RestoreTutorialEquipVorn();
  ShowInformation(false);
  _monsterManager->SetTopMenuMode();
  // Home lesson 6 sends "5", lesson 5 sends "DS5_2", and with any other number the hook gets an
  // empty name.
  OnTutorialHook(homeTutorialNo == 6 ? "5" : homeTutorialNo == 5 ? "DS5_2" : "");
  VornMenu().Show(PanelMonster::MODE::NORMAL);
  Footer::Instance()->OnSelectingButton(Footer::kMonster);
  windowBack->StartFadeIn();
  PartyDialog().Hide();
}

void HomeManager::OpenMonsterMenuAndSell() {
  OpenMonsterMenu();
  // The menu is already on screen in its top mode while this waits; the sell mode follows when the
  // box has finished loading.
  StartRoutine(WhenVornBoxIsReady(&MonsterManager::SetSellMode));
}

void HomeManager::OpenMonsterMenuAndMerge() {
  OpenMonsterMenu();
  StartRoutine(WhenVornBoxIsReady(&MonsterManager::SetMergeBaseModePowerUp));
}

// Looks at doneInit once a frame and calls the given mode setter when it is true. Callers pass a
// member function of MonsterManager, so one wait serves both selling and merging.
engine::Routine HomeManager::WhenVornBoxIsReady(void (MonsterManager::*setMode)()) {
  constexpr double kPatience = 10;
  const double start = engine::Clock::RealtimeSinceStartup();
  while (!_monsterManager->doneInit) {
    // Patience is measured on the real-time clock. Started at 100.0, it still waits at 110.0 and
    // gives up on the first frame after that. As doneInit is tested first, a box that becomes
    // ready on that very frame is still used.
    if (engine::Clock::RealtimeSinceStartup() - start > kPatience) {
      MessageBox::Tell({"System:VORN_BOX_NOT_READY", {}, "System:NETWORK_ERROR"});
      // Leaving here skips the setter, so the menu stays open in its top mode.
      co_return;
    }
    co_await engine::NextFrame();
  }
  (*_monsterManager.*setMode)();
}

void HomeManager::OpenPresentBox() {
  // Without the test for an open box, a second press would push another back key entry, while
  // closing takes away just one.
  if (!panelPresentBox || panelPresentBox->IsActive()) return;
  // When no refresh is due, the list is built at once from the data already held.
  if (!IsRefreshDue()) return openPresentBoxList(true);
  // The box opens from the subscription, so it stays shut until the update delivers. EndWith ties
  // the subscription to this controller, which the lambda uses through a bare pointer.
  ObservableExtension::ScreenLock(RequestUpdate())
      .Subscribe([this] { openPresentBoxList(true); })
      .EndWith(this);
}

// Expects panelPresentBox to exist, which OpenPresentBox has checked. With update_list false the
// buttons stay as they were and only the view and header are reset.
void HomeManager::openPresentBoxList(bool update_list) {
  panelPresentBox->SetActive(true);
  if (update_list) panelPresentBox->GetInChildren<PresentListManager>(true)->SetPresentButtons();
  if (auto* view = panelPresentBox->GetInChildren<engine::ScrollView>()) view->ResetToStart();
  SoundManager::PlaySE("button_home");
  updateHeader(StringManager::T("System:PRESENT_TITLE"));
  // The handler is given as text and must match the name under which RegisterMenus lists the
  // method. ClosePresentBox takes this entry off again.
  AndroidBackKeyManager::Push(Owner(), "ClosePresentBox");
}

void HomeManager::ClosePresentBox() {
  // A call with the box already shut must end here, or the Pop below would remove an entry that
  // belongs to something else.
  if (!panelPresentBox || !panelPresentBox->IsActive()) return;
  panelPresentBox->SetActive(false);
  SoundManager::PlaySE("button_on");
  updateStaminaInfo(true);
  updateHeader(StringManager::T("System:HOME_TITLE"));
  // The information line comes back only when no guide text is set.
  ShowInformation(Guide().empty());
  AndroidBackKeyManager::Pop(Owner());
  StartCheckSpecialCutin();
}

// --- frames ---

engine::Stream<HomeManager::Object> HomeManager::PushMenu(const std::string& url,
                                                          std::shared_ptr<FrameOption> option) {
  if (!WindowManager::HasFrame()) {  // a link can come from anywhere
    ClosePanels();
    // CloseDialog in back mode reopens a dungeon screen unless this is TOP, so an old target must
    // not survive the jump to a menu.
    backToScreenNo = SCREEN::TOP;
    FooterButtonManager::Instance()->OnSelectingButton(FooterButtonManager::kHome);
  }
  // The dummy goes in first and so lies directly under the real frame. It is pushed on each call,
  // also when other frames are already open.
  WindowManager::PushDummyFrame("/home");
  return WindowManager::PushFrame(url, std::move(option));
}

void HomeManager::PressMenu(const std::string& url) {
  SoundManager::PlaySE("button_home");
  PushMenu(url);
}

// Goes straight to PushFrame, so unlike the PressMenu entries it closes no panels and puts no
// "/home" frame beneath.
void HomeManager::OpenGacha() { WindowManager::PushFrame("/WindowGacha"); }
void HomeManager::OpenArmamentMenu() { PressMenu("ArmamentTop"); }
void HomeManager::OpenMissionButton() { PressMenu("Quest"); }
void HomeManager::OpenFriendButton() { PressMenu("FriendTop"); }

void HomeManager::OpenItemBox() {
  PressMenu("ItemBoxManager");
  windowBack->StartFadeIn();
}

void HomeManager::OnEquipButton() {
  SoundManager::PlaySE("button_on");
  WindowManager::PushFrame("Panel(32_PvpEquip)");
}

void HomeManager::OnAssistEquipButton() {
  SoundManager::PlaySE("button_on");
  WindowManager::PushFrame("FriendEquip");
}

// Who may not is told why, and stands on the home top.
bool HomeManager::MayEnterPartyBattle(std::string_view switchKey, std::string_view closedCode) {
  // The checks run in a fixed order and the first that fails decides the message: a full box, then
  // a closed mode, then a missing name.
  const UserData& user = UserData::Instance();
  // A box that is exactly full is refused too: 100 vorns of 100 fail, 99 pass. During the tutorial
  // the size is not checked at all.
  if (!TutorialState::isTutorial && std::ssize(user.Vorns) >= user.MonsterBoxMax) {
    OpenDialogLotsMaxError(false);
  } else if (user.GetTimeTableContent(switchKey) == "true") {
    MessageBox::Tell({std::string(closedCode), {}, "System:COMMING_SOON"});
  } else if (user.Name.empty()) {
    ShowInitName();
  } else {
    return true;
  }
  // Reached by the three refusals alone, since success has already returned.
  CloseDialog(true);
  return false;
}

void HomeManager::OpenPvp() {
  if (MayEnterPartyBattle("duel_disabled", "System:COMMING_SOON_DUEL")) PushMenu("Panel(31_PvP)");
}

void HomeManager::OpenPvpReady() {
  if (!MayEnterPartyBattle("duel_disabled", "System:COMMING_SOON_DUEL")) return;
  // PvpReady is pushed when the first frame's stream delivers, which puts it above the PvP panel
  // and lets the player step back to that.
  PushMenu("Panel(31_PvP)", std::make_shared<FrameOption>())
      .Subscribe([] { WindowManager::PushFrame("PvpReady", std::make_shared<FrameOption>()); })
      .EndWith(this);
}

void HomeManager::OpenSoloDuel() {
  const auto& areas = StageDataManager::Instance()->areaDataDict;
  // The linked area is taken and reset to 0 before the entry check. If the player is refused, the
  // link is spent and does not open a tower on some later visit.
  const auto linked = areas.Find(std::exchange(auto_open_area_id, 0));
  if (!MayEnterPartyBattle("soloduel_disabled", "System:COMMING_SOON_SOLO_DUEL")) return;
  updateUserAll(false);
  windowBack->StartFadeIn();  // until the frame comes, which has its own
  const auto towers = PushMenu("Panel(21_SelectSoloDuelArea)");
  // Only the area's number is handed to the routine, so it keeps no hold on the master data while
  // it waits. An area that is not a tower just leaves the player at the list.
  if (linked && Progress::IsTower(*linked)) StartRoutine(OpenLinkedTower(towers, linked->Id));
}

// When the list of towers has slid in, unless something else was asked for meanwhile.
engine::Routine HomeManager::OpenLinkedTower(engine::Stream<Object> towers, int areaId) {
  // Waits in two steps, first for the frame and then for the screen lock to lift. The frame must
  // still be on top after that, otherwise the player has moved on and the tower is not opened.
  const auto list = co_await engine::FirstOf(towers);
  co_await engine::Until([] { return !WindowManager::IsScreenLocked(); });
  if (list && WindowManager::IsOnTop(*list)) OpenDungeonSelect(areaId);
}

// --- tabs ---

void HomeManager::OnPushButtonGotoHome() {
  is_open_event_direct = false;
  SwitchTo(Footer::kHome);
}

void HomeManager::OnPushButtonGotoDungeon() {
  is_open_event_direct = false;
  SwitchTo(Footer::kDungeon);
}

void HomeManager::OnPushButtonGotoEvent() {
  // Events share the dungeon tab of the footer; this flag alone tells the two apart, which is why
  // the home and dungeon buttons clear it.
  is_open_event_direct = true;
  SwitchTo(Footer::kDungeon);
}

void HomeManager::OnPushButtonGotoMonster() { SwitchTo(Footer::kMonster); }
void HomeManager::OnPushButtonGotoGacha() { SwitchTo(Footer::kGacha); }
void HomeManager::OnPushButtonGotoOption() { SwitchTo(Footer::kOption); }
void HomeManager::OnPushButtonGotoPvp() { SwitchTo(Footer::kPvp); }
void HomeManager::OnPushButtonGotoSoloDuel() { SwitchTo(Footer::kSoloDuel); }
// Unlike OnPushButtonGotoDungeon, this leaves is_open_event_direct as it stands.
void HomeManager::GachaToDungeon() { SwitchTo(Footer::kDungeon); }
void HomeManager::GachaToShop() { SwitchTo(Footer::kShop); }
// Makes the same footer call that OpenMonsterMenu makes after showing its panel, not the tab
// change that SwitchTo asks for.
void HomeManager::GachaToMonster() { Footer::Instance()->OnSelectingButton(Footer::kMonster); }

void HomeManager::GachaToShopEmerald() {
  is_auto_emerald = true;
  // With the shop already open, OpenShop runs directly and uses up the flag; otherwise the way
  // leads through the footer's shop tab. The flag has to be set before either.
  SlidingPanel::IsOpen(panelShop) ? OpenShop() : GachaToShop();
}

void HomeManager::OnButtonGachaToMonster() {
  // Must come before OpenMonsterMenu, because the monster menu is itself among the panels hidden
  // here.
  HidePanels();
  if (IsWebViewOpen()) HideWebView();
  OpenMonsterMenu();
}

// --- other entries ---

void HomeManager::OpenTips() {
  if (TipsDialog* tips = TipsDialog::Instance()) tips->OpenRandom({});
}

void HomeManager::OnWatchRewardVideo() { pqAdsManager::ShowRewardVideo(); }
void HomeManager::ShowInitName() { OptionManager::ShowInitName(); }

void HomeManager::SetTowerMenu(bool active) {
  if (objTowerMenu) objTowerMenu->SetActive(active);
}

void HomeManager::OpenExtentMaxFriend() {
  const auto extended = [](const Json& answer) {
    UserData& user = UserData::Instance();
    // Read before the answer overwrites it, as the message names both limits: going from 50 to 55
    // shows 50 and 55. The new limit and the emeralds left are taken from the server's answer, not
    // worked out here.
    const int32_t before = user.MaxFriend;
    user.Emerald = JsonExtension::Get<int32_t>(answer, "emerald");
    user.MaxFriend = JsonExtension::Get<int32_t>(answer, "max_friend");
    SoundManager::PlaySE("playerLevelup");
    MessageBox::Tell({"System:EXTENT_MAX_FRIEND_OK", {before, user.MaxFriend}});
  };
  SoundManager::PlaySE("button_home");
  // The request goes out from the dialog's callback. Its handler is copied into the lambda, since
  // this method has returned by then.
  MessageBox::Ask("System:CONFIRM_EXTENT_MAX_FRIEND", this, [this, extended] {
    LockedCall("user/extent_max_friend", Json(), this, extended);
  });
}

// --- the draw among friends ---

void HomeManager::openFriendTop() { StartRoutine(FindFriendRooms()); }

engine::Routine HomeManager::FindFriendRooms() {
  using engine::LocationStatus;
  // Gives the location service up to one second, looking once a frame. Started at 20.0, it looks
  // again at 20.9 but not at 21.0, and then falls through to the error dialog.
  for (const float start = engine::Clock::Time(); engine::Clock::Time() - start < 1;) {
    const LocationStatus status = LocationWrapper::Status();
    // Neither state is waited out; the loop ends early and the player gets the same dialog as
    // after the timeout.
    if (status == LocationStatus::Failed || status == LocationStatus::Stopped) {
      Configure::Log("Dev", std::string("Location disable. ") +
                                (status == LocationStatus::Failed ? "Failed" : "Stopped"));
      break;
    }
    // A coordinate of 0 is taken as not yet known, so both must differ from 0 before the rooms are
    // shown.
    if (LocationWrapper::Longitude() != 0 && LocationWrapper::Latitude() != 0) {
      engine::SceneObject& rooms = RoomListOf(*friendRoomListDialog);
      rooms.SetActive(true);
      AndroidBackKeyManager::Push(rooms, "OnClose");
      co_return;
    }
    co_await engine::NextFrame();
  }
  // Only the failing path stops the service; with a position found, the routine has returned above
  // and it keeps running.
  LocationWrapper::Stop();
  // The dialog can outlast the home scene, so the callback holds a reference it can test instead
  // of a bare this. Answer 0 opens the help page; other answers do nothing more.
  const auto answered = [home = engine::Ref(this)](int answer) {
    if (answer == 0 && home) home->OpenUrl(Configure::Get("Gacha.FriendGachaHelp", ""));
  };
  CommonDialog::Instance().Open2(StringManager::T("System:LOCATION_API_ERROR_TITLE"),
                                 StringManager::T("System:LOCATION_API_ERROR"), answered,
                                 StringManager::T("System:HELP"), StringManager::T("System:CLOSE"));
}

void HomeManager::ExitFriendGachaAll() {
  // Empties the whole back key stack, since both the list and a room may have entries on it.
  // ExitFriendGachaRoom removes just the room's entry and leaves the list showing.
  AndroidBackKeyManager::Clear();
  RoomListOf(*friendRoomListDialog).SetActive(false);
  friendRoomDialog->SetActive(false);
}

void HomeManager::ExitFriendGachaRoom() {
  AndroidBackKeyManager::Pop(*friendRoomDialog);
  friendRoomDialog->SetActive(false);
}

void HomeManager::RegisterMenus(Members& members) {
  // Two methods are listed a second time under another name: "OpenMonsterMenuAndExpand" runs the
  // plain OpenMonsterMenu, and "StartOpenFriendTop" runs openFriendTop. Callers that use those
  // names depend on these rows.
  members
      .Operations<&HomeManager::OpenShop, &HomeManager::OpenOption, &HomeManager::OpenMonsterMenu,
                  &HomeManager::OpenMonsterMenuAndSell, &HomeManager::OpenMonsterMenuAndMerge,
                  &HomeManager::OpenPresentBox, &HomeManager::openPresentBoxList,
                  &HomeManager::ClosePresentBox, &HomeManager::OpenGacha, &HomeManager::OpenPvp,
                  &HomeManager::OpenPvpReady, &HomeManager::OpenSoloDuel, &HomeManager::OpenItemBox,
                  &HomeManager::OpenArmamentMenu, &HomeManager::OpenMissionButton,
                  &HomeManager::OpenFriendButton, &HomeManager::OnEquipButton,
                  &HomeManager::OnAssistEquipButton, &HomeManager::OpenTips,
                  &HomeManager::SetTowerMenu, &HomeManager::OnWatchRewardVideo,
                  &HomeManager::OpenExtentMaxFriend, &HomeManager::openFriendTop, &OpenFriendDraw,
                  &HomeManager::ExitFriendGachaAll, &HomeManager::ExitFriendGachaRoom,
                  &HomeManager::OnPushButtonGotoHome, &HomeManager::OnPushButtonGotoDungeon,
                  &HomeManager::OnPushButtonGotoEvent, &HomeManager::OnPushButtonGotoMonster,
                  &HomeManager::OnPushButtonGotoGacha, &HomeManager::OnPushButtonGotoOption,
                  &HomeManager::OnPushButtonGotoPvp, &HomeManager::OnPushButtonGotoSoloDuel,
                  &HomeManager::GachaToDungeon, &HomeManager::GachaToShop,
                  &HomeManager::GachaToShopEmerald, &HomeManager::GachaToMonster,
                  &HomeManager::OnButtonGachaToMonster>()
      .Operation<&HomeManager::OpenMonsterMenu>("OpenMonsterMenuAndExpand")
      .Operation<&HomeManager::openFriendTop>("StartOpenFriendTop");
}
