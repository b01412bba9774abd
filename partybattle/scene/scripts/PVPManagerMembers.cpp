// What layouts and scripts reach of the controller, in the order of its header.

#include "account/MonsterVorn.h"
#include "dungeonscene/hud/DialogGameOver.h"
#include "engine/object/Registry.h"
#include "engine/ui/Label.h"
#include "masterdata/tables/meta/PresentCommand.h"
#include "partybattle/battle/PVPEngine.h"
#include "partybattle/scene/PVPManager.h"
#include "partybattle/scene/hud/PVPPartyHitPointGuage.h"
#include "partybattle/scene/hud/PVPVornMedalManager.h"
#include "partybattle/scene/records/PVPManagerParam.h"

namespace {

using P = PVPManager;
using BattleClass = engine::ClassBuilder<PVPManager>;

void ListScene(BattleClass& c) {
  c.Field("battleObject", &P::battleObject)
      .Field("_BattleStartAnimation", &P::_BattleStartAnimation)
      .Field("partyGuage", &P::partyGuage)
      .Field("objSoulHacker", &P::objSoulHacker)
      .Field("prefabTurnStart", &P::prefabTurnStart)
      .Field("prefabTurnStartStop", &P::prefabTurnStartStop)
      .Field("objOverKillFilter", &P::objOverKillFilter)
      .Field("ObjSilentDemoFilter", &P::ObjSilentDemoFilter)
      .Field("dialogGameOver", &P::dialogGameOver)
      .Field("oldVorns", &P::oldVorns)
      .Field("oldGrade", &P::oldGrade)
      .Field("oldPoint", &P::oldPoint)
      .Field("objBossMessage", &P::objBossMessage)
      .Field("labelBossMessage", &P::labelBossMessage)
      .Field("AssistSkillPower", &P::AssistSkillPower)
      .Field("ObjOverKill", &P::ObjOverKill);
}

void ListBattle(BattleClass& c) {
  c.Operation<&P::GetPVPInstance>("GetPVPInstance")
      .Property<&P::pvpparam>("pvpparam")
      .Property<&P::pvpengine>("pvpengine")
      .Property<&P::IsPvpPlayMode>("IsPvpPlayMode")
      .Property<&P::IsReplayMode>("IsReplayMode")
      .Property<&P::IsSoloDuelMode>("IsSoloDuelMode")
      .Property<&P::IsCoverParty>("IsCoverParty")
      .Field("history_id", &P::history_id)
      .Field("stage_id", &P::stage_id)
      .Field("outcome", &P::outcome)
      .Field("mvp_vorn_id", &P::mvp_vorn_id)
      .Field("BattleReward", &P::BattleReward)
      .Field("is_play_game", &P::is_play_game)
      .Operation<&P::OnStartBattle>("OnStartBattle")
      .Operation<&P::IsStarted>("IsStarted")
      .Property<&P::charaBossEnemyNo, &P::SetCharaBossEnemyNo>("charaBossEnemyNo")
      .Field("IsGameOverFlag", &P::IsGameOverFlag)
      .Field("is_silent_demo", &P::is_silent_demo)
      .Field("IsLeaderChangeEnd", &P::IsLeaderChangeEnd);
}

void ListView(BattleClass& c) {
  c.Operation<&P::mainLoop>("mainLoop")
      .Operation<&P::SetActiveMessageWindow>("SetActiveMessageWindow")
      .Property<&P::MessageWindowText, &P::SetMessageWindowText>("MessageWindowText")
      .Operation<&P::updateStatus>("updateStatus")
      .Operation<&P::prepareGame>("prepareGame")
      .Operation<&P::UpdateMap>("UpdateMap")
      .Operation<&P::CreatePlayerViewArea>("CreatePlayerViewArea")
      .Operation<&P::makeItemObjectFromPlayer>("makeItemObjectFromPlayer")
      .Operation<&P::SpawnEnemy>("SpawnEnemy")
      .Operation<&P::UpdateHPGaugeAll>("UpdateHPGaugeAll")
      .Operation<&P::UseMonsterSkillPVP>("UseMonsterSkillPVP")
      .Operation<&P::dispAssistVorn>("dispAssistVorn")
      .Operation<&P::ResetVornChange>("ResetVornChange")
      .Operation<&P::makeTrapEffect>("makeTrapEffect")
      .Operation<&P::MakeAnimation>("MakeAnimation");
}

void ListControls(BattleClass& c) {
  c.Field("IsAssistCutinType", &P::IsAssistCutinType)
      .Field("IsEnemyHpGauge", &P::IsEnemyHpGauge)
      .Field("IsDispSouls", &P::IsDispSouls)
      .Field("IsTapScreen", &P::IsTapScreen)
      .Operation<&P::Medals>("Medals")
      .Operation<&P::SupportMedals>("SupportMedals")
      .Operation<&P::enableSystemButton>("enableSystemButton")
      .Operation<&P::SetSpeedRate>("SetSpeedRate")
      .Operation<&P::OnChangeSpeed>("OnChangeSpeed")
      .Operation<&P::TogglePause>("OnPause")
      .Operation<&P::OnPushTurnStopMode>("OnPushTurnStopMode")
      .Operation<&P::OnTurnStart>("OnTurnStart")
      .Operation<&P::OnTapScreen>("OnTapScreen")
      .Operation<&P::OnUnlock>("OnUnlock")
      .Operation<&P::OnSkipDemo>("OnSkipDemo")
      .Operation<&P::OnTapHPGauge>("OnTapHPGauge")
      .Operation<&P::OpenPVPLogWindow>("OpenPVPLogWindow")
      .Operation<&P::HideResultButton>("HideResultButton")
      .Operation<&P::ShowResultButton>("ShowResultButton");
}

void ListEnding(BattleClass& c) {
  c.Operation<&P::OnResult>("OnResult")
      .Operation<&P::OnReplay>("OnReplay")
      .Operation<&P::OnBackHome>("OnBackHome")
      .Operation<&P::OnLoseSoloDuel>("OnLoseSoloDuel")
      .Operation<&P::OnRetireBackHome>("OnRetireBackHome")
      .Operation<&P::NextUploadPVP>("NextUploadPVP")
      .Operation<&P::GetOldGrade>("GetOldGrade")
      .Operation<&P::GetOldPoint>("GetOldPoint")
      .Operation<&P::GetNewGrade>("GetNewGrade")
      .Operation<&P::GetNewPoint>("GetNewPoint")
      .Operation<&P::GetBattleName>("GetBattleName")
      .Operation<&P::GetOldVorn>("GetOldVorn")
      .Operation<&P::GetNewVorn>("GetNewVorn")
      .Operation<&P::StopPlayRecording>("StopPlayRecording")
      .Field("IsInterMission", &P::IsInterMission)
      .Operation<&P::ReqInterMission>("ReqInterMission")
      .Operation<&P::ReqRetire>("ReqRetire")
      .Operation<&P::ContinueSoloDuel>("ContinueSoloDuel")
      .Operation<&P::RetireSoloDuel>("RetireSoloDuel");
}

}  // namespace

void PVPManager::Register() {
  engine::Registry::Class<BattleOutcome>("BattleOutcome")
      .ForScripts()
      .Field("p1hp", &BattleOutcome::p1hp)
      .Field("p2hp", &BattleOutcome::p2hp)
      .Field("turn", &BattleOutcome::turn)
      .Field("mvpVornId", &BattleOutcome::mvpVornId)
      .Property<&BattleOutcome::IsWon>("IsWon");

  BattleClass c = engine::Registry::Class<PVPManager, GameManager>("PVPManager");
  c.ForScripts();
  for (const auto list : {ListScene, ListBattle, ListView, ListControls, ListEnding}) list(c);
}
