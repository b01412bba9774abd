// From the scene's first frame to its frame loop. The loading cover stays until the battle has been
// fought once, reported, and set up again.

#include "account/UserData.h"
#include "contentstore/ResourceCache.h"
#include "dungeon/Run.h"
#include "dungeonscene/controller/GameManagerParam.h"
#include "dungeonscene/controller/Scenery.h"
#include "dungeonscene/effects/GameEffectCreator.h"
#include "engine/frame/Callback.h"
#include "engine/stream/StreamWait.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/log/DuplicationChecker.h"
#include "foundation/ports/ScriptHooks.h"
#include "foundation/store/PlayerPrefs.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/CompositeFormat.h"
#include "partybattle/battle/Match.h"
#include "partybattle/battle/PVPEngine.h"
#include "partybattle/scene/PVPManager.h"
#include "partybattle/scene/records/PVPManagerParam.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"
#include "startup/boot/InitializeManager.h"
#include "startup/flow/SceneChanger.h"

namespace {

using MarloxLib::Qs::PlayerPrefs;

// Used when the configuration names no limit, and for stored duels whose limit is 0.
constexpr int kUsualTurnLimit = 30;
// Written by KeepSeedInTower and read by ChooseSeed, so both must use the same key.
constexpr const char* kSeedInTower = "tower_battle_seed";

void Prepare(PVPManager& scene) {
  parts::Show(scene._loadingObject, true);
  // BeginBattle can start StartMain anew in the same scene, so flags left over from an earlier
  // battle are lowered here. playFlag matters most: it keeps the frame loop turning.
  for (bool* flag :
       {&scene.IsPVPReady, &scene.IsPVPDemoReady, &scene.is_pvp_pause, &scene.is_pvp_win,
        &scene.IsOpeningAnimation, &scene.is_disp_result, &scene.IsTapScreen,
        &scene.is_turn_stop_mode, &scene.playFlag, &scene.is_play_game, &scene.isDemo}) {
    *flag = false;
  }
  scene.IsEnemyHpGauge = true;
  GameManagerParam::Instance().SetSpeedMode(GameManagerParam::SPEED_MODE::PVP);
  scene.SetPace(PVPManager::Pace::Plain);
  scene.FindControls();
  scene.ShowSoulTexts(false);
  ResourceCache::ReleaseAll();
  scenery::SetFrameRate(true);
  scene.moveDemoDurationTime = scene.CalcModeDemoDurationTime(false);
  InitializeManager::ApplyVolumes();
  scene.m_effectCreator = GameEffectCreator::Instance();
}

// Takes the ids from the record that fits the mode, the tower's or the duel's. The turn limit set
// here is the configured one, and ChooseSeed replaces it for a replay.
void ReadRecord(PVPManager& scene) {
  constexpr const char* kModes[] = {"PVPplay", "PVPreplay", "Debug", "SoloDuelPlay"};
  PVPManagerParam& given = scene.pvpparam();
  scene.history_id = scene.IsSoloDuelMode() ? given.Tower().Id : given.Duel().Id;
  scene.stage_id = scene.IsSoloDuelMode() ? given.Tower().StageId : given.Duel().Data.StageId;
  // The remainder keeps a mode beyond the table inside it: 4 would be logged as PVPplay.
  Configure::Log("Dev", Composed("<color=yellow>PVPmode:{0} stage_id:{1} history_id:{2}</color>",
                                 std::string(kModes[size_t(given.PlayMode) % std::size(kModes)]),
                                 scene.stage_id, scene.history_id));
  scene.maxTurn = Configure::GetInt("PVP.Rule.MaxTurn", kUsualTurnLimit);
  given.BoostReset();
}

// Who closes the game in a battle of the tower fights it again, and with the same luck: else it
// would save him a lost one, and the price of a continue. So none begins before this is written.
void KeepSeedInTower(PVPManager& scene) {
  constexpr const char* kBattle = "tower_battle";
  const SoloDuelHistory& run = scene.pvpparam().Tower();
  // Names the battle by run, stage and continues: run 7 at stage 3 after one continue gives 7/3/1.
  // The same text means the same battle, and its seed stays; the next stage or another continue
  // changes the text and draws a new seed.
  const std::string battle =
      Composed("{0}/{1}/{2}", run.Id, run.StageNum, run.StatsInfo.CountUsedContinue);
  if (PlayerPrefs::GetString(kBattle) != battle) {
    PlayerPrefs::SetString(kBattle, battle);
    PlayerPrefs::SetInt(kSeedInTower, scene.pvpengine().GetStageSeed(scene.stage_id, 0));
  }
  // A write that fails has to reach StartMain as an error, since it then reboots instead of
  // letting the battle begin.
  PlayerPrefs::Flush();
}

// Sets param anew and picks its seed from one of three places: the tower takes the kept one, a new
// duel draws one, and a replay takes the one in its record. It must run before TakeField, which
// builds the battle from param.
void ChooseSeed(PVPManager& scene) {
  scene.param = {.stageId = scene.stage_id};
  if (scene.IsSoloDuelMode()) {
    // StartMain has called KeepSeedInTower by now, so the value belongs to this very battle.
    scene.param.seed = PlayerPrefs::GetInt(kSeedInTower, 0);
    return;
  }
  if (!scene.IsReplayMode()) {
    scene.param.seed = scene.pvpengine().GetStageSeed(scene.stage_id, 0);
    return;
  }
  PvpHistory::HistoryData& stored = scene.pvpparam().Duel().Data;
  const std::optional<int32_t> seed = ToInt32(stored.Seed);
  // With another seed the replay would show a different duel, so it is given up: the error ends
  // FightAhead, and StartMain leaves the scene.
  if (!seed) throw engine::Error("The record of this duel has no seed: " + stored.Seed);
  if (stored.MaxTurn == 0) {
    engine::Log::Write("<color=red><b>リプレイデータが古いのでMaxTurnが0！30にする</b></color>");
    stored.MaxTurn = kUsualTurnLimit;
  }
  scene.param.seed = *seed;
  // The limit of the record wins over the configured one. A duel stored with 20 turns has to stop
  // at 20 in its replay, even when the rule now says 30.
  scene.maxTurn = stored.MaxTurn;
}

}  // namespace

engine::Routine PVPManager::OnStartRoutine() {
  if (!engine_) co_return;
  const SceneChanger* changer = SceneChanger::Instance();
  if (changer && changer->State() != SceneChangerState::NONE) {
    co_await engine::EndOf(changer->OnFinishChangeScene());
  }
  UserData::Instance().SoloDuelPlaying = 0;
  // A duel begins at once. The tower is led by RunTower, and this routine stays to see whether
  // that fails.
  if (!IsSoloDuelMode()) co_return BeginBattle();
  const engine::RoutineHandle tower = StartRoutine(RunTower());
  if (co_await tower == engine::Ending::Failed) LeaveWithError();
}

void PVPManager::BeginBattle() {
  // A battle still running is stopped first, else two main loops would drive the same scene.
  mainRoutine.Stop();
  mainRoutine = StartRoutine(StartMain());
}

engine::Routine PVPManager::StartMain() {
  Prepare(*this);
  if (SoundManager* sounds = SoundManager::Instance()) {
    co_await sounds->PreloadAsync(engine::Scenes::CurrentName());
  }
  co_await engine::NextFrame();

  if (!engine::Guarded("party battle", &Owner(), [this] { ReadRecord(*this); })) {
    co_return LeaveWithError();
  }
  if (IsSoloDuelMode()) {
    if (co_await StartRoutine(EnterTowerStage()) == engine::Ending::Failed) LeaveWithError();
    if (!entersBattle) co_return;
    // On a full disk the start of the game asks for room, and the title goes on with the climb.
    if (!engine::Guarded("tower battle", &Owner(), [this] { KeepSeedInTower(*this); })) {
      co_return SceneChanger::Instance()->Reboot();
    }
  }
  // The whole battle is decided here, behind the loading cover. What the player sees later is the
  // same battle set up a second time.
  if (!engine::Guarded("party battle", &Owner(), [this] { FightAhead(); })) {
    co_return LeaveWithError();
  }
  // Only a battle in play mode is reported. The loop below lets the request end before the battle
  // is shown.
  if (IsPvpPlayMode()) ReportResult();
  while (is_request) co_await engine::NextFrame();

  NameSides();
  // A duel goes back to Rebuild when playFlag falls, and is shown from the start again. In the
  // tower one pass is enough, and the routine ends.
  do {
    if (co_await StartRoutine(Rebuild()) == engine::Ending::Failed) co_return LeaveWithError();
    if (co_await StartRoutine(PlayOpening()) == engine::Ending::Failed) co_return LeaveWithError();
    while (playFlag) {
      Port<ScriptHooks>::Get().ExecuteSafe("Hooks.UpdateInPVPScene");
      // Guarded frame by frame, and its answer is not looked at: an error costs the rest of that
      // frame, and the loop goes on with the next.
      engine::Guarded("mainLoop", &Owner(), [this] { mainLoop(); });
      co_await engine::NextFrame();
    }
    parts::Show(_loadingObject, true);
    co_await engine::NextFrame();
    is_play_game = false;
    ShowSoulTexts(false);
  } while (!IsSoloDuelMode());
}

// --- one pass ---

void PVPManager::ResetBattle() {
  ForgetShown();
  pvpengine().ResetGame();
  pvpengine().ResetDungeon();
  pvpengine().StageLoad(stage_id);
}

// Puts the battle together from the record and param and changes neither, so it can be asked for
// again at any step. The seed must have been chosen before.
RoguePVP::Match PVPManager::CurrentMatch() const {
  RoguePVP::Match match{.stageId = stage_id, .seed = param.seed, .maxTurn = maxTurn};
  if (!IsSoloDuelMode()) {
    match.parties = {pvpparam().Duel().Owner().Vorns, pvpparam().Duel().Opponent().Vorns};
    return match;
  }
  const SoloDuelHistory& run = pvpparam().Tower();
  match.isTower = true;
  match.parties[0] = run.Vorns;
  match.friends = run.FriendVorns;
  // The statuses that KeepStatuses stored after the stage before come back into the battle here,
  // so the party goes on as it stood.
  match.carried = {run.VornStatuses, run.FriendVornStatuses, run.BossStatuses};
  return match;
}

void PVPManager::TakeField() {
  // The counter returns to 0 while the seed stays, so that setting up the same battle a second
  // time starts from the same point of its random numbers.
  param.randCounter = 0;
  floorResetP(param);
  const RoguePVP::Match match = CurrentMatch();
  match.SetRule(pvpengine());
  match.AddParties(pvpengine());
  if (!IsSoloDuelMode()) pvpparam().ResetUsedItem();
  // With the error flag already set, the field is not asked for at all. Both cases throw, so
  // IsPVPReady is raised for a complete field alone.
  if (IsPrepareGameError || !pvpengine().SetTakeField({1, 2})) {
    throw engine::Error("Field Generate Error!");
  }
  IsPVPReady = true;
}

// Runs in one go without waiting for a frame. The steps build on each other: the stage is loaded,
// its seed chosen, the field taken, and then the fight begins.
void PVPManager::FightAhead() {
  using Checker = Marlox::Qs::DuplicationChecker;
  RogueLib::RunPort nobody;
  // Holds for this function alone. `nobody` is declared first, so it outlives the port that was
  // made from it.
  const Port<RogueLib::RunPort> unseen(nobody);
  Checker::Reset();
  Checker::SetMode(Checker::MODE::SET);

  SoundManager::StopBGM();
  ResetBattle();
  if (IsSoloDuelMode()) ReadNextStage();
  ChooseSeed(*this);
  TakeField();
  CurrentMatch().Begin(pvpengine());
  // Noted between Begin and the first turn, so that the log names the exact state of the dice from
  // which the fight can be followed.
  if (PvpAutoTest::IsOn()) {
    const auto& dice = run::Dice();
    pvpAutoTest.Init(history_id, dice.Seed(), dice.Counter());
  }
  pvpengine().FightOut();

  // Booked at once, because the engine is reset when the battle is set up again to be shown.
  outcome = BattleOutcome::Book(pvpengine());
  is_pvp_win = outcome.IsWon();
  mvp_vorn_id = outcome.mvpVornId;
}
