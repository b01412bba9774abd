// From the tap on a dungeon to its scene: story, party, stamina, the fairy's farewell, the server.

#include <algorithm>

#include "account/MonsterVorn.h"
#include "account/Progress.h"
#include "account/UserData.h"
#include "dungeon/save/LoadSaveManager.h"
#include "dungeon/save/UnsentResult.h"
#include "dungeonscene/controller/DungeonInData.h"
#include "dungeonscene/controller/GameManagerParam.h"
#include "engine/device/Devices.h"
#include "engine/frame/Callback.h"
#include "engine/object/Registry.h"
#include "engine/scene/Scenes.h"
#include "engine/stream/StreamWait.h"
#include "engine/system/Log.h"
#include "engine/system/Preferences.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/scene/SceneNames.h"
#include "foundation/store/PlayerPrefs.h"
#include "home/controller/HomeManager.h"
#include "home/controller/SlidingPanel.h"
#include "home/top/FooterButtonManager.h"
#include "home/top/WindowBackManager.h"
#include "home/vorns/party/PanelBeltDialog.h"
#include "masterdata/TavrolinUtil.h"
#include "masterdata/formats/CompositeFormat.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/tables/dungeon/AreaData.h"
#include "masterdata/tables/dungeon/DungeonData.h"
#include "scripting/fairy/FairyDialogManager.h"
#include "scripting/tutorials/TutorialController.h"
#include "scripting/tutorials/stories/StoryManager.h"
#include "services/device/LobiRecManager.h"
#include "services/dialogs/CommonDialog.h"
#include "services/dialogs/GeneralDialogManager.h"
#include "services/dialogs/MessageBox.h"
#include "services/offers/FiveRocks.h"
#include "services/offers/PlacementManager.h"
#include "services/screens/WindowManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"
#include "startup/flow/SceneChanger.h"
#include "startup/title/LaterScenes.h"
#include "webapi/LockedCall.h"
#include "webapi/WebApiManager.h"

using MarloxLib::Qs::JsonExtension;
using MarloxLib::Qs::PlayerPrefs;

namespace {

constexpr float kBreath = 0.5f;  // seconds between the steps of a departure

// Gives the way out to SceneChanger. The callers have finished their own work by then, as nothing
// here reports back when the change is done.
void LeaveFor(std::string scene) {
  SceneChanger::Instance()->ChangeScene(std::move(scene)).Subscribe();
}

void OpenGeneralDialog(const HomeManager::Object& dialog) {
  parts::Part<GeneralDialogManager>(*dialog).OnOpen();
}

// A running event charges so many tenths.
int StaminaCost(const Master::DungeonData& dungeon) {
  // The dungeon holds its area weakly, so the area can be missing, and then the plain price
  // applies. The product is taken before the division, and what is left of a tenth is dropped: a
  // rate of 5 on a dungeon of 15 gives 75 / 10, which is charged as 7.
  const auto area = dungeon.area.lock();
  const auto event = area ? UserData::Instance().FindEnabledEventDungeon(area->Id) : nullptr;
  return event ? event->StaminaRate * dungeon.Stamina / 10 : dungeon.Stamina;
}

// A lesson has its own farewell. Outside of it, the line depends on whether voices can be heard at
// the present volume. The view may be returned because it points at literals, which last as long
// as the program.
std::string_view FarewellCode() {
  if (TutorialState::isTutorial) return "Start:FT10";
  return SoundManager::Instance()->VolumeVoice() > 0 ? "Start:F000" : "Start:F004";
}

// A party without a single slot counts as empty too, since all_of is true of an empty range.
// HasFitParty refuses such a party, while nextScene lends one.
bool IsPartyEmpty() {
  return std::ranges::all_of(UserData::Instance().EquipVorns,
                             [](const auto& vorn) { return vorn == nullptr; });
}

// False when this edition records nothing.
bool SetUpRecording(bool usesMic, bool usesCamera) {
  // Asked before the recorder is touched, so a refusal leaves its settings as they were. The
  // callers take false as the end of the attempt and do not go on to GotoGame.
  if (!Configure::GetBool("Lobi.Rec")) return false;
  LobiRecManager& recorder = LobiRecManager::Instance();
  recorder.SetRecordingMode(true);
  recorder.SetUseMic(usesMic);
  recorder.SetUseCamera(usesCamera);
  return true;
}

}  // namespace

// Sorts the dungeon by its kind before any stamina is charged. A PVP dungeon leads straight to the
// battle, one of a tower to the choice of a rival. Another goes to GotoGame at once or, with
// is_confirm_vorn, past a story that may be due to the party dialog.
void HomeManager::GotoDungeon(int dungeon_no, bool is_confirm_vorn) {
  SoundManager::PlaySE("button_home");
  const auto dungeon = StageDataManager::Instance()->dungeonDataDict.Find(dungeon_no);
  if (!dungeon) return engine::Log::Warning(Composed("There is no dungeon {0}", dungeon_no));
  if (disableClickHome) return;
  if (dungeon->Description.starts_with("PVP")) {
    engine::Preferences::SetInt("PVPparam", dungeon->StartStageId);
    return LeaveFor(scenes::kBattle);
  }
  const auto area = dungeon->area.lock();
  if (area && Progress::IsTower(*area)) {
    // Only an unseen dungeon is marked, so a mark that has already moved on is not set back.
    if (Progress::OfDungeon(dungeon_no) == Progress::kUnseen) {
      Progress::MarkDungeon(dungeon_no, Progress::kTold);
    }
    // GotoSoloDuel sends this number later. target_dungeon_id keeps its value, as a duel does not
    // pass through GotoGame.
    IsSoloDuelReady = true;
    solo_duel_dungeon_no = dungeon_no;
    WindowManager::PushFrame("FriendList?mode=solo_duel");
    return;
  }

  // GotoGame and nextScene take the number from here. It is set before the story too, because the
  // callback at the story's end carries no number.
  target_dungeon_id = dungeon_no;
  if (!is_confirm_vorn) {
    LobiRecManager::Instance().SetRecordingMode(false);
    return GotoGame();
  }
  // The number is padded to six digits, so dungeon 1203 has the story "SO:D001203".
  const std::string story = Composed("SO:D{0:D6}", dungeon_no);
  if (Configure::GetBool("Home.AlwaysShowDungeonStory") ||
      Progress::IsPending(dungeon_no, Progress::OfDungeon(dungeon_no))) {
    // Marked before the story is made, so it is no longer due on the next tap, even if MakeStory
    // returns false and the code goes on below. The flag tells ReturnFromStory to open the party
    // dialog and not the list of dungeons.
    Progress::MarkDungeon(dungeon_no, Progress::kTold);
    Progress::SetPendingStory(0);
    isDispDungeonStory = true;
    // Looks the home screen up when the story ends and captures nothing, since the screen may be
    // gone by then.
    const auto told = [] {
      if (HomeManager* home = Instance()) home->ReturnFromStory();
    };
    if (StoryManager::Instance()->MakeStory(story, told)) return;
  }
  // A practice area asks for its story on each visit that gets this far, whatever the marks say,
  // and without a callback.
  const bool isPractice = area && area->Kind.starts_with("TUTORIAL");
  if (isPractice && StoryManager::Instance()->MakeStory(story, nullptr)) return;
  // No dungeon's story is running now, so the flag must not be left over from an earlier one.
  isDispDungeonStory = false;
  OpenBeltDialog();
}

// --- the party ---

bool HomeManager::HasFitParty() {
  SoundManager::PlayUnlessOther("button_on");  // whoever sets out is heard anyway
  PartyDialog().UpdateVornSet();
  if (IsPartyEmpty()) {
    OpenGeneralDialog(dialogNoEquip);
    return false;
  }
  const UserData& user = UserData::Instance();
  // The limit itself is still allowed: with a CostMax of 50, a party of 50 may go and one of 51 is
  // refused.
  if (TavrolinUtil::CalcVornTotalParam(user.EquipVorns).Cost > user.CostMax) {
    OpenGeneralDialog(dialogEquipCostOver);
    return false;
  }
  return true;
}

// The recorder is shared and keeps its mode, so a plain departure switches recording off in case
// an earlier attempt had switched it on.
void HomeManager::CheckVornEquipAndGoToGame() {
  if (!HasFitParty()) return;
  LobiRecManager::Instance().SetRecordingMode(false);
  GotoGame();
}

// Without the stored consent only the dialog opens. SetAcceptRec stores the consent but does not
// depart by itself. The party is checked before the recorder is set up, so a refused party does
// not switch recording on.
void HomeManager::CheckVornEquipAndGoToGameWithRec() {
  if (!PlayerPrefs::GetBool("accept_rec", false)) return OpenGeneralDialog(DialogAcceptRec);
  if (HasFitParty() && SetUpRecording(true, false)) GotoGame();
}

void HomeManager::CheckVornEquipAndGoToGameWithRecNoMic() {
  if (!PlayerPrefs::GetBool("accept_rec", false)) return OpenGeneralDialog(DialogAcceptRec);
  if (HasFitParty() && SetUpRecording(false, false)) GotoGame();
}

// Plays the button's sound itself, since HasFitParty, which plays it on the other ways, is not
// called here.
void HomeManager::CheckVornEquipAndGoToGameWithRecWithCamera() {
  if (!SetUpRecording(true, true)) return;
  SoundManager::PlaySE("button_on");
  GotoGame();
}

void HomeManager::CheckVornEquipAndGoToGameWithRecWithNoCamera() {
  if (!SetUpRecording(true, false)) return;
  SoundManager::PlaySE("button_on");
  GotoGame();
}

void HomeManager::SetAcceptRec() {
  PlayerPrefs::SetBool("accept_rec", true);
  PlayerPrefs::TryFlush();
  SoundManager::PlaySE("button_on");
}

// --- leaving ---

void HomeManager::GotoGame() {
  // nextScene raises this flag when it starts, so a second tap during the farewell cannot charge
  // the stamina again.
  if (disableClickHome) return;
  SoundManager::PlaySE("button_home");
  // An unsent result of an earlier run comes first. The player is told so and led to the dungeon
  // scene before stamina is charged or a new run is asked for.
  if (UnsentResult::IsWaiting() && lsManager->Check()) {
    return MessageBox::Tell("System:RUN_SENT_FIRST", [] { LeaveFor(scenes::kDungeon); });
  }
  const auto dungeon = StageDataManager::Instance()->GetDungeonData(target_dungeon_id);
  // Cleared first, because a lesson skips ChargeStamina; a refusal would otherwise give back what
  // an earlier departure had cost.
  chargedStamina_ = 0;
  if (!isTutorial && !ChargeStamina(StaminaCost(*dungeon))) return;

  HideScreens();
  SoundManager::StopBGM();
  StartRoutine(nextScene());
}

// On the device's copy only, so that the gauge sinks at once; the server's answer replaces it.
bool HomeManager::ChargeStamina(int cost) {
  UserData& user = UserData::Instance();
  // Started before the checks, so the equipment is saved even if the stamina turns out to be too
  // low. Nothing here waits for the result.
  user.UserArms.SaveEquipSet().Subscribe();
  // The maximum is compared first, else a cost beyond it would get the offer to recover. With a
  // maximum of 40 and 30 left, a cost of 50 opens the first dialog and 35 the second, while 30
  // passes and leaves 0.
  if (cost > user.StaminaMax) {
    OpenNoStaminaMaxDialog();
    return false;
  }
  if (cost > user.StaminaNow()) {
    OpenNoStaminaDialog();
    return false;
  }
  user.Stamina -= cost;
  // Kept so that ReturnFromDeparture can give back exactly this amount.
  chargedStamina_ = cost;
  return true;
}

// ReturnFromDeparture is the counterpart: a screen that is hidden here and not shown again there
// stays away after a refusal. The banner may be missing.
void HomeManager::HideScreens() {
  panelHome->SetActive(false);
  if (panelBanner) panelBanner->SetActive(false);
  HidePanels();
  windowBack->StartFadeOut();
  SetBackButton(false);
  FooterButtonManager::Instance()->SetFooterDisable();
}

// Runs over many frames in a fixed order: the farewell, the note on the device, the request to the
// server, then the scene. Clicks stay disabled until ReturnFromDeparture allows them again, so a
// way out that stays on the home screen has to go through it.
engine::Routine HomeManager::nextScene() {
  disableClickHome = true;
  updateHeader("");
  SetGuide("");
  // This handle lives in the routine's own frame, which is why the condition of the wait below may
  // capture it by reference.
  const engine::Ref<FairyDialogManager> fairy = fairyDialog;
  fairy->IsOpenTutorial = false;
  if (TutorialState::isTutorial) co_await engine::Seconds(kBreath);
  // The first lesson has another pause in place of the farewell. With the one before and the one
  // after, that makes 0.5 + 0.5 + 0.5 = 1.5 seconds.
  if (TutorialState::isTutorial && TutorialState::tutorialNo == 0) {
    co_await engine::Seconds(kBreath);
  } else {
    fairy->ClearMessage();
    fairy->AddMessage(StringManager::GetString(FarewellCode()));
    fairy->PlayAs({.closesItself = false, .canBeHurried = false, .fades = false});
    // The message was told not to close itself, so waiting for IsRunning alone could hang. The end
    // of its script counts as well.
    co_await engine::Until([&] { return !fairy->IsRunning || fairy->IsEndScript(); });
  }
  co_await engine::Seconds(kBreath);

  // Copied before the waiting begins, so that the note, the request and the mark mean the same
  // dungeon even if the member changes meanwhile.
  const int dungeon = target_dungeon_id;
  // Else a lost answer would cost the stamina. On a full disk the start of the game asks for room.
  const auto note = [dungeon] { DungeonInData::WriteData(dungeon); };
  // The request has not gone out yet, so no run has been started at the server when the note
  // cannot be written.
  if (!engine::Guarded("departure", &Owner(), note)) co_return SceneChanger::Instance()->Reboot();
  const auto depart = [dungeon](const Json& answer) {
    UserData::Instance().TakeStamina(answer, JsonExtension::Get<DateTime>(answer, "now"));
    GameManagerParam::Instance().Depart(dungeon, answer);
  };
  const auto start = WebApiManager::Demand("game/start", {{"dungeon_id", dungeon}}, depart);
  if (co_await engine::FirstOf(start)) {
    // A lesson asks for no party, and nobody wins alone.
    if (IsPartyEmpty()) LendParty(UserData::Instance().CurrentEquipVornSet, CalcAutoChangeVorn());
    // Marked only once the server has let the player in; a refused departure leaves the dungeon's
    // mark alone.
    Progress::MarkEntered(*StageDataManager::Instance()->GetDungeonData(dungeon));
    SetGame();
  } else {
    // The note stands for a run that may have begun. This one was refused, so the note goes before
    // the home screen returns.
    DungeonInData::DeleteData();
    ReturnFromDeparture();
  }
}

// The server has refused.
void HomeManager::ReturnFromDeparture() {
  disableClickHome = false;
  // Gives back what ChargeStamina took and clears it in one step: 12 charged are added once, and a
  // second call would add 0.
  UserData::Instance().Stamina += std::exchange(chargedStamina_, 0);
  if (fairyDialog->IsRunning) fairyDialog->ForceClose();
  if (auto* tutorial = engine::Scenes::FindFirst<TutorialController>()) tutorial->Owner().Destroy();
  panelHome->SetActive(true);
  if (panelBanner) panelBanner->SetActive(true);
  FooterButtonManager::Instance()->SetFooterEnable();
  CloseDialog(true);
  UpdateUserAllForce();
  PlayBgm("bgm_home");
}

// Goes to the dungeon scene with neither farewell, note nor request, so nothing is charged here.
engine::Routine HomeManager::nextSceneDirect() {
  co_await engine::Seconds(kBreath);
  SetGame();
}

void HomeManager::SetGame() { LeaveFor(scenes::kDungeon); }

// Uses the number that GotoDungeon stored for a tower. The scene changes in the handler of the
// answer, after the duel's data has been handed on.
void HomeManager::GotoSoloDuel() {
  constexpr int kFirstRival = 551;
  WebApiManager::Request("solo_duel/start",
                         {{"dungeon_id", solo_duel_dungeon_no}, {"friend_user_id", kFirstRival}},
                         [](const Json& answer) {
                           Port<LaterScenes>::Get().ResumeTower(answer.at("solo_duel"));
                           LeaveFor(scenes::kBattle);
                         });
}

// --- stamina ---

void HomeManager::OpenNoStaminaMaxDialog() { _noStaminaMaxDialog->OnOpen(); }

// The third button exists only while a video can be shown. Answer 0 leads to the recovery and 2 to
// the video; 1, the refusal, does nothing.
void HomeManager::OpenNoStaminaDialog() {
  std::optional<std::string> video;
  if (PlacementManager::IsAvailable("NotEnoughStamina")) {
    video = StringManager::T("System:NOT_ENOUGH_STAMINA_LOOK_MOVIE");
  }
  const auto answered = [home = engine::Ref(this)](int answer) {
    if (answer == 0) home->RecoverStaminaDialog();
    if (answer == 2) PlacementManager::Show("NotEnoughStamina");
  };
  CommonDialog::Instance().Open2(StringManager::GetString("System:NOT_ENOUGH_STAMINA_TITLE"),
                                 StringManager::GetString("System:NOT_ENOUGH_STAMINA"), answered,
                                 "はい", "いいえ", video);
}

void HomeManager::OpenStaminaRecoveryDialog() {
  if (disableClickHome) return;
  SoundManager::PlaySE("button_on");
  const UserData& user = UserData::Instance();
  // Compared with >= because the stamina may stand above its maximum. With a maximum of 40, both
  // 40 and 45 end here, and 39 gets the question.
  if (user.StaminaNow() >= user.StaminaMax) {
    return OpenResultDialog(StringManager::T("System:ALREADY_STAMINA_MAX_TITLE"),
                            StringManager::T("System:ALREADY_STAMINA_MAX"), false);
  }
  MessageBox::Choose("System:RESTORE_STAMINA", [home = engine::Ref(this)](bool isYes) {
    if (isYes) return home->RecoverStaminaDialog();
    PlacementManager::Show("RestoreStaminaCanceled");
  });
}

void HomeManager::RecoverStaminaDialog() {
  // Tested on the device's own count, which spares a request that could not be paid for. The count
  // is not lowered here but taken from the server's answer.
  if (UserData::Instance().Emerald < 1) return OpenNoEmeraldDialog();
  FiveRocks::TrackEvent("emerald", "restore_stamina", "", "", -1);
  const auto restored = [this](const Json& answer) {
    UserData& user = UserData::Instance();
    user.TakeStamina(answer, user.ServerNow());
    user.Emerald = JsonExtension::Get<int32_t>(answer, "emerald");
    engine::Devices::Get().appEvents->Track(
        "fb_mobile_spent_credits",
        {{"value", "1"}, {"fb_currency", "emerald"}, {"fb_content_id", "stamina"}});
    updateStaminaInfo(true);
    SoundManager::PlaySE("recoveryHp");
    MessageBox::Tell({"System:STAMINA_RECOVERED", {}, "System:STAMINA_RECOVERED"});
  };
  LockedCall("shop/restore_stamina", Json::object(), this, restored);
}

// Inner steps such as ChargeStamina, HideScreens and ReturnFromDeparture are not listed, as the
// code above calls them directly.
void HomeManager::RegisterDeparture(Members& members) {
  members
      .Operations<&HomeManager::GotoDungeon, &HomeManager::CheckVornEquipAndGoToGame,
                  &HomeManager::CheckVornEquipAndGoToGameWithRec,
                  &HomeManager::CheckVornEquipAndGoToGameWithRecNoMic,
                  &HomeManager::CheckVornEquipAndGoToGameWithRecWithCamera,
                  &HomeManager::CheckVornEquipAndGoToGameWithRecWithNoCamera,
                  &HomeManager::SetAcceptRec, &HomeManager::GotoGame, &HomeManager::nextScene,
                  &HomeManager::nextSceneDirect, &HomeManager::SetGame, &HomeManager::GotoSoloDuel,
                  &HomeManager::OpenNoStaminaMaxDialog, &HomeManager::OpenNoStaminaDialog,
                  &HomeManager::OpenStaminaRecoveryDialog, &HomeManager::RecoverStaminaDialog>();
}
