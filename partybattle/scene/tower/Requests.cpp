// What the server hears of a run through the tower, and the ways out of it.

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "account/UserData.h"
#include "dungeonscene/hud/DialogGameOver.h"
#include "engine/stream/StreamWait.h"
#include "engine/system/Log.h"
#include "engine/system/Preferences.h"
#include "foundation/Configure.h"
#include "foundation/ObservableExtension.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/json/JsonReader.h"
#include "foundation/json/JsonUtil.h"
#include "foundation/ports/ScriptHooks.h"
#include "foundation/scene/Util.h"
#include "masterdata/formats/CompositeFormat.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/tables/dungeon/DungeonData.h"
#include "partybattle/battle/PVPEngine.h"
#include "partybattle/scene/PVPManager.h"
#include "partybattle/scene/records/PVPManagerParam.h"
#include "partybattle/scene/tower/SoloDuelTreasureManager.h"
#include "partybattle/scene/tower/TowerRules.h"
#include "services/dialogs/CommonDialog.h"
#include "services/dialogs/MessageBox.h"
#include "services/offers/FiveRocks.h"
#include "services/offers/pqAdsManager.h"
#include "services/sound/SoundManager.h"
#include "webapi/WebApiManager.h"

namespace {

using MarloxLib::Qs::JsonExtension;
using MarloxLib::Qs::JsonUtil;

// The statuses come by value and are emptied into the run. ReportStageResult passes a copy, since
// it sends its own afterwards.
void KeepStatuses(SoloDuelHistory& run, RoguePVP::TowerStatuses statuses, bool keepsOwnBosses) {
  run.VornStatuses = std::move(statuses.VornStatuses);
  run.FriendVornStatuses = std::move(statuses.FriendVornStatuses);
  if (!keepsOwnBosses) run.BossStatuses = std::move(statuses.BossStatuses);
}

// The end of the bodies before and after a stage.
void AddProgress(Json& body, const SoloDuelHistory& run,
                 const SoloDuelHistory::StatsInfoData& stats) {
  body["assist_gauge"] = run.AssistGauge;
  body["overkill_score"] = run.OverkillScore;
  // The stats are merged into the body itself, so their members lie beside the id and not in an
  // object of their own. One of the same name would replace what is already there.
  body.update(JsonUtil::ToJToken(stats));
}

std::string CountLines(std::string_view call, const SoloDuelHistory::StatsInfoData& stats) {
  return Composed(
      "<color=yellow><b>{0}</b></color>\n+ tower_skill_finish:{1}\n+ tower_kill_huge_boss:{2}\n"
      "+ tower_use_assist_skill:{3}",
      std::string(call), stats.CountSkillFinished, stats.CountKilledBoss,
      stats.CountUseAssistSkill);
}

// Adds what the party did in one stage to the totals of the run, so it may run once for a stage. A
// repeated send does not come through here, as it uses the stored body.
void BookStage(PVPManagerParam& param, const RoguePVP::Party& party) {
  SoloDuelHistory::StatsInfoData& stats = param.Tower().StatsInfo;
  SoloDuelHistory::Raise(stats.CountSkillFinished, party.countSkillFinished);
  SoloDuelHistory::Raise(stats.CountUseAssistSkill, party.countUseAssistSkill);
  if (party.IsKilledBoss) SoloDuelHistory::Raise(stats.CountKilledBoss);
  param.UpdateIsMaxHitPoint();
  Configure::Log("Dev", CountLines("solo_duel/result", stats) +
                            Composed("\n------\ncountSkillFinished:{0}\ncountUseAssistSkill:{1}\n"
                                     "IsKilledBoss:{2}\n(IsMaxHitPointLastBattle:{3})",
                                     party.countSkillFinished, party.countUseAssistSkill,
                                     party.IsKilledBoss, param.IsMaxHitPointLastBattle()));
}

void TrackStage(int stageId, int turnNo, bool isWon) {
  const std::string stage = std::to_string(stageId), turn = std::to_string(turnNo);
  FiveRocks::TrackEvent("soloduel", "start", stage, "", 1);
  FiveRocks::TrackEvent("soloduel", "turn", turn, "", 1);
  FiveRocks::TrackEvent("soloduel", isWon ? "win" : "lose", stage, turn, 1);
}

// A list of pairs, the name first and the number second. The last two are yes or no, sent as 1 or
// 0.
Json StatsOfClear(const PVPManagerParam& param, const RoguePVP::Party& party) {
  const SoloDuelHistory::StatsInfoData& stats = param.Tower().StatsInfo;
  return std::vector<std::pair<std::string, int>>{
      {"+tower_skill_finish", stats.CountSkillFinished},
      {"+tower_kill_huge_boss", stats.CountKilledBoss},
      {"+tower_use_assist_skill", stats.CountUseAssistSkill},
      {"+tower_same_property", party.IsSameProperty()},
      {"=tower_full_hp", param.IsMaxHitPointLastBattle()}};
}

// Returns whether a mission is among it.
bool TakeClear(const Json& answer, const SoloDuelClearResult& result, int32_t dungeonId) {
  UserData& user = UserData::Instance();
  for (const auto& granted : result.TreasureResults) granted.UpdateUserData(user);
  const auto missions =
      JsonExtension::GetOrDefault(answer, "achieved_mission_idxs", std::vector<int32_t>());
  for (const int32_t index : missions) {
    user.AchieveMission(std::make_shared<UserData::Mission>(
        UserData::Mission{.DungeonId = dungeonId, .MissionIdx = index}));
  }
  // An answer without the list of missions gives an empty one, and so false.
  return !missions.empty();
}

engine::Stream<engine::Unit> ShowModalWith(const std::string& url, engine::Value param) {
  const auto option = WindowManager::GetDefaultOption();
  option->Param = std::move(param);
  return WindowManager::ShowModalFrame(url, option).As<engine::Unit>();
}

}  // namespace

void PVPManager::ReqInterMission(Answered on_result_action, bool first) {
  StartRoutine(ReqInterMissionYield(std::move(on_result_action), first));
}

engine::Routine PVPManager::ReqInterMissionYield(Answered on_result_action, bool first) {
  // The server must have taken the last stage before it hears of the rest. A result still owed is
  // sent once more; if that fails too, the caller gets false and nothing of the rest is sent.
  if (!owedStageResult.empty()) co_await StartRoutine(RepeatRefusedStageResult());
  if (!owedStageResult.empty()) {
    if (on_result_action) on_result_action(false);
    co_return;
  }
  SoloDuelHistory& run = pvpparam().Tower();
  // At the first rest, bosses already in the record stay as they are there. With an empty record,
  // or at a later rest, the engine's are taken.
  KeepStatuses(run, pvpengine().PushInfo(), first && !run.BossStatuses.empty());
  std::vector<SoloDuelHistory::UseItemData> items;
  for (const auto& item : pvpparam().usedItems) items.push_back({item.StackItemId, 1});
  // The items count once the server has heard of them, however often it must be told.
  SoloDuelHistory::StatsInfoData stats = run.StatsInfo;
  // Raised in a copy. With 4 items used before and 2 now the body says 6; if the call fails, the
  // run still holds 4, and the next try says 6 again and not 8.
  SoloDuelHistory::Raise(stats.CountUsedItems, std::ssize(items));
  Configure::Log("Dev", CountLines("solo_duel/inter_mission", stats));

  Json body = {{"id", run.Id},
               {"vorn_statuses", JsonUtil::ToJToken(run.VornStatuses)},
               {"use_items", JsonUtil::ToJToken(items)}};
  AddProgress(body, run, stats);
  const auto answer =
      co_await engine::FirstOf(WebApiManager::Request("solo_duel/inter_mission", body));
  // The record is looked up again after the wait, and just this one count is taken over into it.
  if (answer) pvpparam().Tower().StatsInfo.CountUsedItems = stats.CountUsedItems;
  if (on_result_action) on_result_action(answer.has_value());
}

// Brings the record up to date first and builds the body from it last, so the statuses and totals
// sent already include this stage.
void PVPManager::ReportStageResult(const BattleOutcome& shown) {
  CheckAssistSkillNotUse();
  TrackStage(stage_id, now_turn, shown.IsWon());

  SoloDuelHistory& run = pvpparam().Tower();
  RoguePVP::TowerStatuses statuses = pvpengine().PushInfo();
  // After a win the server hears which stage comes next, with 0 behind the last one. After a
  // defeat it hears the same stage again.
  const int next = shown.IsWon() ? pvpparam().nextStageId : run.StageId;
  // The treasure depends on who was hurt in the last stage, also after a restart.
  if (next != 0) pvpengine().ResetBaseHp(statuses.VornStatuses);
  KeepStatuses(run, statuses, false);
  if (is_pvp_win && IsBossStage()) SoloDuelHistory::Raise(run.StatsInfo.CountKilledBoss);
  if (const RoguePVP::Party* party = FieldParty(1)) BookStage(pvpparam(), *party);

  Json body = {{"id", run.Id}, {"stage_id", next}};
  body.update(JsonUtil::ToJToken(statuses));
  AddProgress(body, run, run.StatsInfo);
  // The body is kept as text until the server has taken it. A text that is not empty therefore
  // means that a result is owed, and a second try sends exactly the same numbers.
  owedStageResult = body.dump();
  // The handle is kept so that RepeatRefusedStageResult can wait for this send.
  sendingStageResult = StartRoutine(SendStageResult());
}

engine::Routine PVPManager::SendStageResult() {
  const Json body = ReadJson(owedStageResult);
  const auto answer = co_await engine::FirstOf(WebApiManager::Request("solo_duel/result", body));
  // Without an answer the text stays where it is, and by that the callers see that the send has
  // failed.
  if (!answer) co_return;
  owedStageResult.clear();
  // Emptied after the server has answered, and not before: while the result is owed, the saved
  // battle stays.
  engine::Preferences::SetString(kSavedTowerBattle, "");
  UserData::Instance().UpdateVorns(JsonExtension::Get<Records<MonsterVorn>>(*answer, "vorns"));
  Port<ScriptHooks>::Get().ExecuteSafe("Hooks.OnTowerBattleEnd", {pvpengine().enemyManager.get()});
}

// Waits for the send under way, else the same result could be on its way twice. Then it tries once
// more if need be. It returns no result of its own, so callers must look at owedStageResult again.
engine::Routine PVPManager::RepeatRefusedStageResult() {
  co_await sendingStageResult;
  if (!owedStageResult.empty()) co_await (sendingStageResult = StartRoutine(SendStageResult()));
}

void PVPManager::ContinueSoloDuel() {
  SoundManager::PlaySE("button_on");
  // startBack stands for a request under way, ContinueFlag for a continue already granted.
  // Together they keep a second tap from paying twice.
  if (startBack || ContinueFlag) return;
  if (UserData::Instance().Emerald < 1) return dialogGameOver->OpenNoEmeraldDialog();
  const auto take = [](const Json& answer) {
    // The server's count replaces the local one; nothing is subtracted here.
    UserData::Instance().Emerald = JsonExtension::Get<int32_t>(answer, "emerald");
  };
  const auto fightOn = [this] {
    Port<ScriptHooks>::Get().ExecuteSafe("Hooks.OnTowerContinue", {pvpengine().enemyManager.get()});
    owedStageResult.clear();  // the defeat is undone
    EndMainFlag = ContinueFlag = true;
    _loadingObject->SetActive(true);  // else the lost battle shows until the next rest
    dialogGameOver->CloseDialog();
    is_gameover = false;
  };
  const Json body = {{"id", pvpparam().Tower().Id}};
  const std::string_view call = Configure::Get("Tower.ContinueURL", "/solo_duel/do_continue");
  startBack = true;  // one way out of this dialog at a time
  ObservableExtension::ScreenLock(WebApiManager::Demand(call, body, take))
      .Subscribe(fightOn, {}, [this] { startBack = false; })
      .EndWith(this);
}

void PVPManager::ReqRetire(Answered on_result_action) {
  StartRoutine(ReqRetireYield(std::move(on_result_action)));
}

engine::Routine PVPManager::ReqRetireYield(Answered on_result_action) {
  SoloDuelHistory& run = pvpparam().Tower();
  // Run before the body is built, so that it tells how the bosses stand now and not how they stood
  // at the last rest.
  KeepStatuses(run, pvpengine().PushInfo(), false);
  const Json body = {{"id", run.Id}, {"boss_statuses", JsonUtil::ToJToken(run.BossStatuses)}};
  pqAdsManager::ShowBattleFailAds(pqAdsManager::AdLocation::DuelFail);
  const auto answer = co_await engine::FirstOf(WebApiManager::Request("solo_duel/retire", body));
  if (on_result_action) on_result_action(answer.has_value());
}

void PVPManager::RetireSoloDuel() {
  _loadingObject->SetActive(true);
  ReqRetire([this](bool isAnswered) {
    // The loading cover was raised above. Without an answer StayInTower takes it away again and
    // offers the way home.
    if (!isAnswered) return StayInTower();
    if (dialogGameOver) dialogGameOver->CloseDialog();
    OnRetireBackHome();
  });
}

void PVPManager::LeaveTower() {
  SetPace(Pace::Plain);
  engine::Log::Write("OnBackHome SoloDuelPlay");
  if (engine::SceneObject* dialog = Util::UIFindName("Panel(90_ResultDialog)")) {
    dialog->SetActive(false);
  }
  // Three ways out: a win clears the tower, a defeat in a plain stage retires from the run, and
  // leaving a boss stage without a win goes to ClearTower as not cleared.
  if (!is_pvp_win && !IsBossStage()) return RetireSoloDuel();
  StartRoutine(ClearTower(is_pvp_win));
}

// The server may refuse for good, when it has lost the run: there must be a way home without it.
void PVPManager::StayInTower() {
  _loadingObject->SetActive(false);
  // Lowered so that the ways out can be used again. Confirming the box leads home although the
  // server has not taken the report.
  startBack = false;
  MessageBox::Ask({"System:SOLO_DUEL_LEAVE_UNREPORTED", {}, "System:CONFIRM"}, this,
                  [this] { OnRetireBackHome(); });
}

// Without `isCleared` the party withdraws from a huge boss, and takes what it has found so far.
engine::Routine PVPManager::ClearTower(bool isCleared) {
  // The run can be cleared only when the result of its last stage has arrived, so an owed one is
  // sent again first.
  if (!owedStageResult.empty()) co_await StartRoutine(RepeatRefusedStageResult());
  if (!owedStageResult.empty()) co_return StayInTower();
  PVPManagerParam& param = pvpparam();
  // A copy, because it is read again after the waits below, when the record may have changed.
  const SoloDuelHistory run = param.Tower();
  const auto dungeon = StageDataManager::Instance()->GetDungeonData(run.DungeonId);
  RoguePVP::Party* party = FieldParty(1);
  Json missions = Json::array(), stats = Json::array();
  // A party that withdraws, or that is no longer on the field, sends both lists empty.
  if (isCleared && party) {
    missions = TowerRules::AchievedMissions(dungeon->mission_jobject(), *party, run);
    stats = StatsOfClear(param, *party);
  }
  const auto treasure = std::make_shared<SoloDuelTreasureManager::Param>();
  treasure->Friend = run.Friend;
  treasure->FeverPoint = isCleared ? run.OverkillScore : 0;
  // A script works out the bonuses. Their total goes to the server as treasure_point, and the same
  // list is handed to the treasure dialog.
  treasure->Bonuses = TreasureBonus::AllIn(
      Port<ScriptHooks>::Get().Execute("CalculateTreasurePoint", {&param, party, dungeon}));

  const Json body = {{"id", run.Id},
                     {"treasure_point", TreasureBonus::Total(treasure->Bonuses)},
                     {"missions", missions},
                     {"stats", stats},
                     {"cleared", isCleared}};
  const auto hasAchieved = std::make_shared<bool>(false);
  // Holds shared pointers and a plain id instead of references into this routine, so what it
  // writes to exists for as long as it does.
  const auto take = [treasure, hasAchieved, dungeonId = run.DungeonId](const Json& answer) {
    const auto result = JsonUtil::Deserialize<SoloDuelClearResult>(answer);
    treasure->Boxes = result.TreasureBoxes;
    *hasAchieved = TakeClear(answer, result, dungeonId);
  };
  // No value means that the call has failed and the boxes were not filled, so the treasure must
  // not be opened.
  const bool isTaken = (co_await engine::FirstOf(ObservableExtension::ScreenLock(
                            WebApiManager::Demand("solo_duel/clear", body, take))))
                           .has_value();
  if (!isTaken) co_return StayInTower();

  // The dialogs come one after another, as each is waited for before the next. The way home starts
  // after the last.
  co_await engine::EndOf(ShowModalWith("SoloDuelTreasure", treasure));
  if (run.Friend && run.Friend->Status == Master::FriendStatus::Nothing) {
    co_await engine::EndOf(ShowModalWith("FriendInfo", run.Friend));
  }
  if (*hasAchieved) {
    co_await CommonDialog::Instance().YieldOpen(
        StringManager::T("System:TOWER_ACHIEVE_MISSION_TITLE"),
        StringManager::T("System:TOWER_ACHIEVE_MISSION"), "閉じる");
  }
  StartRoutine(nextHomeScene());
}
