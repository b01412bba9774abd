/*
 * Shows the tower party beside a friend's vorns and starts the run. OnFrameStart takes the friend
 * from the frame's parameter, and OnFrameActivate marks the home as ready and draws. StartPvp then
 * checks the keys, that mark and the party, saves a turned party number, asks the server to start,
 * and changes the scene only once an answer has been taken in. Without a friend the option is
 * null, which leaves the party empty and stops StartPvp at its first test.
 */
#include "partybattle/menus/tower/SoloDuelReadyManager.h"

#include "account/MonsterVorn.h"
#include "account/Progress.h"
#include "account/UserData.h"
#include "dungeonscene/hud/indicators/TowerKeyDispManager.h"
#include "engine/object/IfItIs.h"
#include "engine/object/Registry.h"
#include "engine/stream/StreamWait.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "foundation/ObservableExtension.h"
#include "foundation/json/Json.h"
#include "foundation/scene/SceneNames.h"
#include "foundation/store/PlayerPrefs.h"
#include "home/controller/HomeManager.h"
#include "home/vorns/cells/VornButtonManager.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/dungeon/AreaData.h"
#include "masterdata/tables/dungeon/DungeonData.h"
#include "services/dialogs/MessageBox.h"
#include "services/sound/SoundManager.h"
#include "startup/flow/SceneChanger.h"
#include "webapi/WebApiManager.h"

namespace {

// Null when there is no home; callers test the result before they use it.
std::shared_ptr<Master::DungeonData> ChosenDungeon() {
  const HomeManager* home = HomeManager::Instance();
  if (!home) return nullptr;
  return StageDataManager::Instance()->dungeonDataDict.Find(home->GetSoloDuelDungeonNo());
}

UserPvp::Party TowerParty() {
  const UserPvp& pvp = UserData::Instance().Pvp;
  return pvp.GetParty(pvp.CurrentSoloDuelParty);
}

void RememberClimb(const Master::DungeonData& dungeon) {
  Progress::MarkEntered(dungeon);
  MarloxLib::Qs::PlayerPrefs::SetInt("dungeon_id", dungeon.Id);
  MarloxLib::Qs::PlayerPrefs::TryFlush();
}

}  // namespace

engine::Stream<engine::Unit> SoloDuelReadyManager::OnFrameStart(std::shared_ptr<FrameOption> opt) {
  opt->Background = "solo_duel";
  opt->BackgroundColor = {0.5f, 0.5f, 0.5f, 1};
  // The mode selects only the texts of the button and the title. Without one in the link it is
  // play.
  mode = opt->urlParam->contains("mode") ? opt->urlParam->at("mode") : "play";
  option = engine::IfItIs<Option>(opt->Param);
  // A bare friend is wrapped into an option, so the code below deals with a single form.
  if (const auto other = engine::IfItIs<Master::FriendInfo>(opt->Param)) {
    option = std::make_shared<Option>(Option{other});
  }
  // An option without a friend counts as none, so a non-null option always has a friend to read.
  if (option && !option->Friend) option = nullptr;
  startButtonLabel->SetText(
      StringManager::T(IsPlay() ? "System:SOLO_DUEL_READY_PLAY" : "System:SOLO_DUEL_READY_REPLAY"));
  changed = false;
  // Cleared before the early return, or a friend's vorns from an earlier opening would still be
  // shown.
  assist_vorns = {};
  if (!option) return engine::Done();

  assist_vorns = option->Friend->Vorns;
  friend_user_id = option->Friend->Id;
  friendLabel->SetText(option->Friend->Name);
  if (const auto dungeon = ChosenDungeon()) {
    dungeonLabel->SetText(pqMasterDataPatch::DungeonName(*dungeon));
    // The dungeon's Stamina is its price in tower keys, the same number that StartPvp compares
    // with those owned.
    keysLabel->SetText("×" + std::to_string(dungeon->Stamina));
  }
  return engine::Done();
}

engine::Stream<engine::Unit> SoloDuelReadyManager::OnFrameActivate() {
  HomeManager& home = *engine::Ref(HomeManager::Instance());
  IsPlay()
      ? home.ShowTitle("System:DUNGEON_READY_CONFIRM_TITLE", "System:SOLE_DUEL_READY_PLAY_CONFIRM")
      : home.ShowTitle("System:PVP_REPLAY_CONRIM_TITLE", "System:PVP_REPLAY");
  home.ShowInformation(false);
  if (option) home.IsSoloDuelReady = true;  // a link may have led to the duels and back
  UserData::Instance().ValidateVornCount(true);
  Redraw();
  return engine::Done();
}

engine::Stream<engine::Unit> SoloDuelReadyManager::OnFrameFinish() {
  SaveChangedParty();
  return engine::Done();
}

int32_t& SoloDuelReadyManager::PartyNo() const {
  return UserData::Instance().Pvp.CurrentSoloDuelParty;
}

void SoloDuelReadyManager::Redraw() {
  ShowChoice(option != nullptr);
  confirmLabel->Owner().SetActive(true);
  // An empty party clears the buttons and is summed up like any other.
  ShowParty(option ? TowerParty() : UserPvp::Party());
  ShowOnButtons(AssistvornButtons, assist_vorns);
  for (const auto& button : {RecordButton, RecordNoMicButton}) {
    if (button) button->Owner().SetActive(false);
  }
  if (LabelCantRec) LabelCantRec->Owner().SetActive(true);
}

void SoloDuelReadyManager::TurnParty(int step) {
  SoundManager::PlaySE("button_on");
  // The base moves the number, sets the mark and calls Redraw, which lands in this class.
  PartyChoice::TurnParty(step);
}

void SoloDuelReadyManager::OnBattleClick() {
  SoundManager::PlaySE("button_on");
  StartRoutine(StartPvp(PVPManagerParamRecordMode::None));
}

engine::Routine SoloDuelReadyManager::StartPvp(PVPManagerParamRecordMode recordMode) {
  const auto dungeon = ChosenDungeon();
  // A second press while a start is under way ends here, as does one without a friend or a
  // dungeon.
  if (requestSent || !option || !dungeon) co_return;
  // A function rather than a value, because the count is taken again after the update. With 3 keys
  // and a price of 5 the update is awaited, and only if there are still fewer than 5 are keys
  // offered.
  const auto areKeysShort = [&] { return TowerKeyDispManager::Owned() < dungeon->Stamina; };
  // A new day may have filled them up.
  if (areKeysShort()) {
    co_await engine::EndOf(
        ObservableExtension::ScreenLock(HomeManager::Instance()->RequestUpdate()));
  }
  if (areKeysShort()) {
    TowerKeyDispManager::OfferKeys("System:NOT_ENOUGH_TOWER_KEY");
    co_return;
  }
  // Tested after the wait, since the mark belongs to the home and may have changed in the
  // meantime.
  if (!HomeManager::Instance()->IsSoloDuelReady) co_return;
  // Only the first place counts: a party whose first place is empty is refused even if later ones
  // are filled. PvpEquipManager moves vorns to the front when it saves.
  if (const UserPvp::Party party = TowerParty(); party.empty() || !party.front()) {
    co_return MessageBox::Tell("System:NO_EQUIP");
  }
  // The request below names no party, so a turned number has to be saved before it.
  SaveChangedParty();
  RememberClimb(*dungeon);

  const Json body = {{"dungeon_id", dungeon->Id}, {"friend_user_id", friend_user_id}};
  // The answer fills the shared parameters before the scene changes. The mode is captured by
  // value, as this runs later.
  const auto take = [recordMode](const Json& answer) {
    PVPManagerParam& param = PVPManagerParam::Instance();
    param.StartTower(answer.at("solo_duel"), false);
    param.RecordMode = recordMode;
  };
  requestSent = true;
  const auto start = co_await engine::FirstOf(
      ObservableExtension::ScreenLock(WebApiManager::Demand("solo_duel/start", body, take)));
  // No value means that the start failed, and the player may press again. After a success it stays
  // true, so the same run is not requested twice while the scene changes.
  requestSent = start.has_value();
  if (!start) co_return;
  StartPvpScene();
}

void SoloDuelReadyManager::StartPvpScene() {
  SoundManager::StopBGM();
  SoundManager::PlaySE("battle_start");
  engine::Ref(SceneChanger::Instance())->ChangeScene(scenes::kBattle).Subscribe();
}

void SoloDuelReadyManager::Register() {
  using C = SoloDuelReadyManager;
  engine::Registry::Class<Option>("SoloDuelReadyManager+Option")
      .ForScripts()
      .Constructor<>()
      .Fields<&Option::Friend>();
  // AddFields lists the widgets and clicks of PartyChoice and PartySums first, then the class adds
  // its own.
  AddFields(engine::Registry::Class<C, FrameWindowBase>("SoloDuelReadyManager"))
      .ForScripts()
      .Fields<&C::AssistvornButtons, &C::startButtonLabel, &C::confirmLabel, &C::RecordButton,
              &C::RecordNoMicButton, &C::LabelCantRec, &C::dungeonLabel, &C::friendLabel,
              &C::keysLabel>()
      .Operations<&C::Redraw, &C::OnBattleClick, &C::StartPvp, &C::StartPvpScene>();
}
