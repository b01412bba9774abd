// The start of the scene, and the sequence that greets the player.

#include "home/controller/HomeManager.h"

#include "account/UserData.h"
#include "contentstore/Cfs.h"
#include "contentstore/ResourceCache.h"
#include "contentstore/marloxCfs.h"
#include "dungeon/save/LoadSaveManager.h"
#include "dungeon/save/UnsentResult.h"
#include "dungeonscene/controller/DungeonInData.h"
#include "engine/Engine.h"
#include "engine/device/Devices.h"
#include "engine/input/Input.h"
#include "engine/layout/Copy.h"
#include "engine/screen/Camera.h"
#include "engine/stream/StreamWait.h"
#include "engine/system/Log.h"
#include "engine/system/Preferences.h"
#include "engine/ui/Sprite.h"
#include "foundation/Configure.h"
#include "foundation/ObservableExtension.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/ports/ScriptHooks.h"
#include "foundation/store/PlayerPrefs.h"
#include "home/top/CustomButtonManager.h"
#include "home/top/FooterButtonManager.h"
#include "home/top/HouseManager.h"
#include "masterdata/TavrolinUtil.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/tables/dungeon/DungeonData.h"
#include "scripting/fairy/FairyDialogManager.h"
#include "scripting/host/ScriptMachine.h"
#include "scripting/tutorials/stories/StoryManager.h"
#include "services/device/LobiRecManager.h"
#include "services/device/LocationWrapper.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/dialogs/MessageBox.h"
#include "services/offers/FiveRocks.h"
#include "services/offers/PlacementManager.h"
#include "services/ports/TutorialState.h"
#include "services/screens/WindowManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"
#include "startup/boot/InitializeManager.h"
#include "startup/flow/SceneChanger.h"
#include "webapi/UrlSchemeManager.h"
#include "webapi/WebApiManager.h"

using engine::SceneObject;
using MarloxLib::Qs::JsonExtension;
using MarloxLib::Qs::PlayerPrefs;

namespace {

constexpr std::string_view kHouse = "House";

// The answer to a flag that asks for something once.
bool TakeFlag(std::string_view key) {
  if (!PlayerPrefs::GetBool(key, false)) return false;
  // The flag is cleared and flushed before the caller acts on it, so a game that dies right
  // afterwards does not ask again at its next start.
  PlayerPrefs::SetBool(key, false);
  PlayerPrefs::TryFlush();
  return true;
}

// Loads a widget into the place once it arrives. An empty resource name means no widget, which is
// how an unset configuration key is passed in. The subscription ends with the place, so the
// captured pointer is not used after the place is gone.
void Decorate(SceneObject* place, std::string_view resource) {
  if (!place || resource.empty()) return;
  ResourceCache::Create(resource)
      .Subscribe([place](const engine::Ref<SceneObject>& widget) {
        widget->SetParent(place, engine::Keep::LocalValues);
        widget->SetActive(true);
      })
      .EndWith(place);
}

void NoteFirstVisit(UserData& user) {
  // Later steps of the start dereference Pref without a check, so a missing one, or one that is no
  // object, is replaced here first.
  if (!user.Pref || !user.Pref->is_object()) user.Pref = std::make_shared<Json>(Json::object());
  // The presence of the key counts, not its value: the -1 stored below is enough to keep the visit
  // from being reported twice.
  if (user.Pref->contains("tutorial_no")) return;
  FiveRocks::TrackEvent("tutorial", "start", "1", "", 1);
  engine::ReportService& analytics = *engine::Devices::Get().analytics;
  analytics.Track("tutorial_begin");
  analytics.SetProperty("tutorial_no", "-1");
  (*user.Pref)["tutorial_no"] = -1;
  user.SavePref(nullptr);
}

// A departure was paid for, and its first floor never stood.
void RestoreStaminaOfLostRun() {
  const int dungeonId = DungeonInData::GetData();
  // 0 means that no departure is noted. A noted dungeon that the master data no longer knows has
  // its note deleted, with nothing restored.
  if (dungeonId == 0) return;
  if (StageDataManager::Instance()->dungeonDataDict.Contains(dungeonId)) {
    DungeonInData::RestoreStamina(dungeonId);
  } else {
    DungeonInData::DeleteData();
  }
}

void HideSerialCodeButton() {
  SceneObject* serial = Util::UIFindName("Button(04_SerialTest)");
  if (!serial) return;
  serial->SetActive(false);
  if (SceneObject* tips = Util::UIFindName("Button(15_Tips)")) {
    const auto& entries = serial->Parent()->Children();  // a grid places them in this order
    // The tips button moves into the gap. With the serial button at index 3, it gets index 3 and
    // the same position, so the place is right even before a grid arranges its children again.
    tips->SetSiblingIndex(size_t(std::ranges::find(entries, serial) - entries.begin()));
    tips->SetLocalPosition(serial->LocalPosition());
  }
}

}  // namespace

void HomeManager::OnAwake() {
  ScnSingleton::OnAwake();
  port_.Open(*this);
}

// What is open saves its changes as it closes.
void HomeManager::OnQuit() {
  if (!TutorialState::isTutorial) ClosePanels();
}

void HomeManager::OnDestroy() {
  if (!Configure::GetBool("DeferInitLocation")) LocationWrapper::Stop();
  port_.Close();
  ScnSingleton::OnDestroy();
}

// The change of scenes waits for this routine, and requests for the change: it awaits no answer.
engine::Routine HomeManager::OnStartRoutine() {
  const engine::LatestSubject<int> progress(0);
  // A shared_ptr runs its deleter even for a null pointer. The subject therefore completes on a
  // return as well as on an exception, and the change of scenes is not left waiting.
  const std::shared_ptr<void> completesOnEveryExit(nullptr, [=](void*) { progress.Complete(); });
  SceneChanger::Instance()->AddSceneChangeWaiting(progress);

  PrepareScene();
  RefreshAccount();
  // Without this resource houseManager stays empty, so its users have to check it.
  if (ResourceCache::Exists(kHouse)) {
    const auto house = co_await engine::FirstOf(ResourceCache::Create(kHouse));
    (*house)->SetParent(panelMainBG.Get(), engine::Keep::LocalValues);
    houseManager = (*house)->Get<HouseManager>();
  }
  co_await engine::NextFrame();

  if (!Configure::GetBool("DeferInitLocation")) LocationWrapper::Start();
  if (Configure::Get("SerialCodeSetting", "") == "hidden") HideSerialCodeButton();
  Decorate(panelMainBG.Get(), Configure::Get("Home.HomeWidget", ""));
  OpenFirstScreen();
}

void HomeManager::PrepareScene() {
  Decorate(Util::UIFindName("Sprite (WindowBack):solo_duel"), "BGWidget0001");
  Decorate(Util::UIFindName("Sprite (WindowBack):armament"), "BGWidget0002");
  AndroidBackKeyManager::Clear();
  ScriptMachine::Instance()->StopUpdate();
  SoundManager::StopBGM();
  // The home panel and the footer stay shut until GreetPlayer or OfferTutorial opens them.
  panelHome->SetActive(false);
  FooterButtonManager::Instance()->SetFooterDisable();
  updateHeader(StringManager::T("System:HOME_TITLE"));
  ShowInformation(true);

  if (Configure::GetBool("Home.NoViewInfo")) PlayerPrefs::SetBool("is_view_info", false);
  PlayerPrefs::SetInt("disp_story", 0);
  if (engine::Preferences::GetInt("game_autoplay_config") == 0) {
    engine::Preferences::SetInt("game_play_config_fairybutton", 1);
  }
  parts::ShowIconOrBlank(iconTowerKey, "mc_stack_item1013");
  buttonDebug->SetActive(Configure::GetBool("Dev"));
  buttonPatch->SetActive(Configure::GetBool("Patch.Android"));
  const bool records = Configure::GetBool("Lobi.Rec");
  if (buttonMovie) buttonMovie->SetActive(records);
  if (records) LobiRecManager::Instance().StopCapturing();

  // While a change of house is pending, TakeFlag is not reached, so the tips stay asked for until
  // a later start. When the tips do open, the news flag is cleared, and only a forced sequence
  // still shows the news in this visit.
  if (!PlayerPrefs::GetBool("is_house_change", false) && TakeFlag("is_view_tips")) {
    OpenTips();
    PlayerPrefs::SetBool("is_view_info", false);
  }
}

// Brings the account's local traces up to date and then starts the reload as a routine of its own.
// NoteFirstVisit has to come first, because it makes sure of the Pref object that is read below.
void HomeManager::RefreshAccount() {
  UserData& user = UserData::Instance();
  NoteFirstVisit(user);
  UpdateUserAllForce();
  if (auto* buttons = CustomButtonManager::Instance()) buttons->UpdateButtons();
  RestoreStaminaOfLostRun();

  PlayerPrefs::SetString("user_no_text", std::to_string(user.UserCode));
  PlayerPrefs::SetInt("smart_beat_enable", user.HouseLevel >= user.Settings.SmartBeatLevelLimit);
  const bool wasPending = PlayerPrefs::GetBool("is_tutorial", false);
  // The account's own entry wins, and the local flag counts only when that entry is missing. The
  // result is written back because OnTinyCheckEndDownloadAfter reads it from PlayerPrefs again.
  isTutorial = JsonExtension::GetOrDefault(*user.Pref, "is_tutorial", wasPending);
  PlayerPrefs::SetBool("is_tutorial", isTutorial);
  PlayerPrefs::TryFlush();

  // While a result still waits to be sent, the saved run is kept.
  if (!UnsentResult::IsWaiting()) lsManager->Delete();
  StartRoutine(LoadAccount());
}

// When the server refuses, home opens with the account as it is known, but not with a party that
// was lent for a run.
engine::Routine HomeManager::LoadAccount() {
  RestoreTutorialEquipVorn();
  co_await engine::EndOf(WebApiManager::ReloadAll());
  OnTinyCheckEndDownloadAfter();
}

void HomeManager::OpenFirstScreen() {
  // Taken out of the static field, so that the next start of the scene opens the home top unless
  // it is given a new request.
  const std::shared_ptr<SceneParam> param = std::exchange(Param, nullptr);
  if (!param || param->frameUrl.empty()) {
    InitializeManager::ApplyVolumes();
    PlayBgm("bgm_home");
    return;
  }
  engine::Log::Write("Param.frameUrl=" + param->frameUrl);
  const auto push = [](const std::string& url) {
    return WindowManager::PushFrame(url, std::make_shared<FrameOption>());
  };
  // Gives the frame a base to return to, since the player did not come here by way of the home
  // top.
  WindowManager::PushDummyFrame("/home");
  const auto opened =
      param->frameUrl == "PvpHistory"
          ? push("Panel(31_PvP)").Then([push](const Object&) { return push("PvpHistory"); })
          : push(param->frameUrl);
  // GreetPlayer reads this flag and leaves out the offers.
  opened.Subscribe([this] { is_goto_pvp = true; }).EndWith(this);
}

void HomeManager::OnTinyCheckEndDownloadAfter() {
  const bool followsScreen = Configure::GetBool("VBlankRendering");
  engine::Clock::SetTimeScale(1);
  // With VBlankRendering the rate is left to the screen (-1) and vertical sync sets the pace;
  // otherwise it is 30 frames a second.
  engine::Engine::SetTargetFrameRate(followsScreen ? -1 : 30);
  if (followsScreen) engine::Engine::SetVerticalSync(true);
  SoundManager::Instance()->PreloadAsync(TavrolinUtil::GetSceneName());
  InitializeManager::ApplyVolumes();
  engine::Devices::Get().offers->SetUser(std::to_string(UserData::Instance().UserCode));

  const bool isUnderWay = PlayerPrefs::GetBool("is_tutorial_continue", false);
  // A tutorial is offered when one is pending, or when one is under way and the configuration
  // insists. One that is under way without Tutorial.Force leaves isTutorial false, yet still goes
  // to OfferTutorial, which then opens home without a dialog.
  isTutorial = PlayerPrefs::GetBool("is_tutorial", false) ||
               (isUnderWay && Configure::GetBool("Tutorial.Force"));
  is_disp_5rock = !isTutorial && !isUnderWay;
  if (is_disp_5rock) {
    HomeSequence(false);
  } else {
    OfferTutorial();
  }

  const bool hasNewHouse = TakeFlag("is_house_change");
  // The flag has been taken by now, so the demonstration plays once at most.
  if (hasNewHouse && houseManager) houseManager->SetChangeHouseDemo();
  updateStaminaInfo(!hasNewHouse);

  if (auto* links = UrlSchemeManager::Instance()) {
    links->SetReciever("_HomeManager", "ParseUrlScheme");
  }
  if (autoPilot && Configure::GetBool("Dev")) {
    autoPilot->SetActive(false);
    autoPilot->SetActive(engine::Preferences::GetInt("dev_autoplay_mode") == 2);
  }
}

// Who is still learning sees neither bonus nor news.
void HomeManager::OfferTutorial() {
  if (std::exchange(isTutorial, false)) {
    // The argument is true for a pending tutorial and false for one that only Tutorial.Force
    // brought up. It must be read before the next line clears the flag.
    if (!TutorialState::isTutorial) OpenTutorialConfirm(PlayerPrefs::GetBool("is_tutorial", false));
    PlayerPrefs::SetBool("is_tutorial", false);
    PlayerPrefs::SetBool("is_tutorial_continue", true);
  }
  PlayerPrefs::SetBool("is_view_info", false);
  PlayerPrefs::TryFlush();
  ShowInformation(false);
  // No greeting runs on this path, so home is opened here.
  panelHome->SetActive(true);
  FooterButtonManager::Instance()->SetFooterEnable();
}

// --- the sequence ---

void HomeManager::HomeSequence(bool force) {
  sequence_.Stop();
  sequence_ = StartRoutine(GreetPlayer(force));
}

// Shows one thing after the other, and each wait holds back all that follows. The panel is
// normally still hidden meanwhile, so whoever raises one of the awaited flags must lower it again,
// or home does not open. With force, bonus and news come even when the configuration or the news
// flag would leave them out.
engine::Routine HomeManager::GreetPlayer(bool force) {
  using engine::Until;
  if (TutorialState::isTutorial) {  // a lesson that was taken again ends here
    panelHome->SetActive(true);
    co_await Until([] { return !TutorialState::isTutorial; });
  }
  if (is_disp_tips_dialog) co_await Until([&] { return !is_disp_tips_dialog; });
  // At every entry: a day may begin in a dungeon, or while the game stands open.
  if (force || !Configure::GetBool("Home.NoViewInfo")) {
    CheckLoginBonusSheet();
    co_await Until([&] { return !is_disp_login_bonus; });
  }
  if (force || PlayerPrefs::GetBool("is_view_info", false)) {
    // When no page is opened, the wait below has nothing to hold it, and the sequence moves on.
    if (!Configure::GetBool("SkipWebView") && !is_tutorial_end_now) OpenWebView("", "");
    co_await Until([&] { return !IsWebViewOpen(); });

    const UserData& user = UserData::Instance();
    // -1 is what NoteFirstVisit stores, so a player who has not got beyond it sees no festival
    // story.
    if (user.IsRadezuFesta() && JsonExtension::GetOrDefault(*user.Pref, "tutorial_no", 0) != -1) {
      PlayFestivalStory();
      // Gives the story time to bring up its dialog; the wait below could otherwise pass before
      // the dialog is shown.
      co_await engine::Seconds(1);
    }
    co_await Until([&] { return !fairyDialog || !fairyDialog->Owner().IsShown(); });
    // Cleared only now that the news has been closed: if the scene is left earlier, the news comes
    // again at the next entry.
    TakeFlag("is_view_info");
  }

  panelHome->SetActive(true);
  // Reset before the hook runs, because a script may set it there and the offers below depend on
  // it.
  is_special_cutin_play = false;
  // A link may be on its way to a screen, which no notice is to cover.
  co_await Until([] { return !WindowManager::IsScreenLocked(); });
  co_await StartRoutine(CheckSpecialCutin());

  const bool hasOffer =
      PlacementManager::IsAvailable("Home") || PlacementManager::IsAvailable("AfterHome");
  if (hasOffer && is_disp_5rock && !is_goto_pvp) {
    if (is_special_cutin_play) {
      // After a cut-in the screen stays locked for 1.5 seconds before the offers appear.
      co_await engine::EndOf(
          ObservableExtension::ScreenLock(ObservableExtension::Delay(engine::Done(), 1.5f)));
    }
    ShowOffers();
  }
  // A departure may have begun during the waits above, and the footer must then stay disabled.
  if (!disableClickHome) FooterButtonManager::Instance()->SetFooterEnable();
  CheckCfsHash();
}

void HomeManager::PlayFestivalStory() {
  const UserData& user = UserData::Instance();
  const bool isKnown = user.Pref->contains("radezu_message_shown");
  // The first time plays "SO:H0001" and stores the key; every later time finds the key and plays
  // "SO:H0002".
  StoryManager::Instance()->MakeStory(isKnown ? "SO:H0002" : "SO:H0001", nullptr);
  if (isKnown) return;
  (*user.Pref)["radezu_message_shown"] = true;
  user.SavePref(nullptr);
}

void HomeManager::ShowOffers() {
  // The second placement is requested from the callback of the first, and the script hook runs
  // from the callback of the second. Neither looks at the flag it is given.
  PlacementManager::Show("Home", [](bool) {
    PlacementManager::Show(
        "AfterHome", [](bool) { Port<ScriptHooks>::Get().ExecuteSafe("Hooks.OnEnterHomeScene"); });
  });
}

engine::Routine HomeManager::CheckSpecialCutin() {
  try {
    co_await engine::EndOf(
        ScriptMachine::ExecuteThreadWithFunctionName("Hooks.OnSpecialCutin", {}));
  } catch (const engine::Error& error) {
    engine::Log::Error(error.what());
  }
}

void HomeManager::StartCheckSpecialCutin() { StartRoutine(CheckSpecialCutin()); }

bool HomeManager::CheckCfsHash() {
  const std::string& newest = UserData::Instance().CfsHash;
  // An empty hash says nothing about new content, and one equal to the bucket in use means that
  // the content is current.
  if (newest.empty() || newest == _G::Cfs->BucketPath) return false;
  CloseDialog(true);  // saves what is being edited
  // The game restarts only once the message has been answered, so this function returns true while
  // the old content is still in use.
  MessageBox::Tell("System:UPDATE_DOWNLOAD_DATA", [] { SceneChanger::Instance()->Reboot(); });
  return true;
}

// --- every frame ---

void HomeManager::OnFrame() {
  Port<ScriptHooks>::Get().ExecuteSafe("Hooks.UpdateInHomeScene");
  if (UserData::Instance().IsReady) {
    updateStaminaInfo(true);
    FollowFestival();
  }
  const auto& touches = engine::Input::Touches();
  // Only the first touch in the list counts, and only in the frame in which it begins, so holding
  // or dragging a finger leaves no trail.
  if (!touches.empty() && touches.front().phase == engine::TouchPhase::Began) makeEffectTouch();
  ListenToDeveloperKeys();
}

void HomeManager::makeEffectTouch() {
  // The method is public and may be called while nothing touches the screen.
  if (engine::Input::Touches().empty()) return;
  SceneObject& effect = engine::Copy(*touchEffectCircle, _effectRoot.Get());
  effect.SetWorldPosition(
      engine::Camera::ForWidgets()->ToWorld(engine::Input::Touches().front().position));
  effect.DestroyAfter(1);
}

void HomeManager::makeEffectLevelUp() { engine::Copy(*effectLevelUpPrefab, _effectRoot.Get()); }

void HomeManager::PlayBgm(std::string_view bgmName) {
  // The name is kept so that ResumeBgm can start the same music again later.
  currentBgm = bgmName;
  ResumeBgm();
}

void HomeManager::ResumeBgm() {
  SoundManager::PlayBGM(currentBgm);
  SoundManager::ResetSqueeze();
}
