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

// The fields are given as bare member pointers, without a text for their names. So treat the
// spelling of the members, partyGuage included, as something that layouts and scripts depend on.
void ListScene(BattleClass& c) {
  c.Fields<&P::battleObject, &P::_BattleStartAnimation, &P::partyGuage, &P::objSoulHacker,
           &P::prefabTurnStart, &P::prefabTurnStartStop, &P::objOverKillFilter,
           &P::ObjSilentDemoFilter, &P::dialogGameOver, &P::oldVorns, &P::oldGrade, &P::oldPoint,
           &P::objBossMessage, &P::labelBossMessage, &P::AssistSkillPower, &P::ObjOverKill>();
}

// A Property is a function that reads like a field from outside. With one function it can be read
// but not set; charaBossEnemyNo has a second one, so setting it runs SetCharaBossEnemyNo. Fields
// such as outcome are reached directly. Kinds alternate in the chain because it follows the
// header.
void ListBattle(BattleClass& c) {
  c.Operations<&P::GetPVPInstance>()
      .Property<&P::pvpparam>("pvpparam")
      .Property<&P::pvpengine>("pvpengine")
      .Property<&P::IsPvpPlayMode>("IsPvpPlayMode")
      .Property<&P::IsReplayMode>("IsReplayMode")
      .Property<&P::IsSoloDuelMode>("IsSoloDuelMode")
      .Property<&P::IsCoverParty>("IsCoverParty")
      .Fields<&P::history_id, &P::stage_id, &P::outcome, &P::mvp_vorn_id, &P::BattleReward,
              &P::is_play_game>()
      .Operations<&P::OnStartBattle, &P::IsStarted>()
      .Property<&P::charaBossEnemyNo, &P::SetCharaBossEnemyNo>("charaBossEnemyNo")
      .Fields<&P::IsGameOverFlag, &P::is_silent_demo, &P::IsLeaderChangeEnd>();
}

// MessageWindowText goes through a pair of functions, so a script that sets it runs
// SetMessageWindowText instead of writing to a member.
void ListView(BattleClass& c) {
  c.Operations<&P::mainLoop, &P::SetActiveMessageWindow>()
      .Property<&P::MessageWindowText, &P::SetMessageWindowText>("MessageWindowText")
      .Operations<&P::updateStatus, &P::prepareGame, &P::UpdateMap, &P::CreatePlayerViewArea,
                  &P::makeItemObjectFromPlayer, &P::SpawnEnemy, &P::UpdateHPGaugeAll,
                  &P::UseMonsterSkillPVP, &P::dispAssistVorn, &P::ResetVornChange,
                  &P::makeTrapEffect, &P::MakeAnimation>();
}

// TogglePause is offered as OnPause. That text is what callers use, so it has to stay when the
// method gets another name.
void ListControls(BattleClass& c) {
  c.Fields<&P::IsAssistCutinType, &P::IsEnemyHpGauge, &P::IsDispSouls, &P::IsTapScreen>()
      .Operations<&P::Medals, &P::SupportMedals, &P::enableSystemButton, &P::SetSpeedRate,
                  &P::OnChangeSpeed>()
      .Operation<&P::TogglePause>("OnPause")
      .Operations<&P::OnPushTurnStopMode, &P::OnTurnStart, &P::OnTapScreen, &P::OnUnlock,
                  &P::OnSkipDemo, &P::OnTapHPGauge, &P::OpenPVPLogWindow, &P::HideResultButton,
                  &P::ShowResultButton>();
}

// The last four return before the server has answered. ReqInterMission and ReqRetire tell the
// result to the callback they are given, while ContinueSoloDuel and RetireSoloDuel act on it
// themselves, by flags and dialogs of the scene.
void ListEnding(BattleClass& c) {
  c.Operations<&P::OnResult, &P::OnReplay, &P::OnBackHome, &P::OnLoseSoloDuel, &P::OnRetireBackHome,
               &P::NextUploadPVP, &P::GetOldGrade, &P::GetOldPoint, &P::GetNewGrade,
               &P::GetNewPoint, &P::GetBattleName, &P::GetOldVorn, &P::GetNewVorn,
               &P::StopPlayRecording>()
      .Fields<&P::IsInterMission>()
      .Operations<&P::ReqInterMission, &P::ReqRetire, &P::ContinueSoloDuel, &P::RetireSoloDuel>();
}

}  // namespace

void PVPManager::Register() {
  // Scripts get a BattleOutcome through the field `outcome` above, so its type needs an entry too.
  // The ids of invoked souls and the stats, which go to the server, are not listed.
  engine::Registry::Class<BattleOutcome>("BattleOutcome")
      .ForScripts()
      .Fields<&BattleOutcome::p1hp, &BattleOutcome::p2hp, &BattleOutcome::turn,
              &BattleOutcome::mvpVornId>()
      .Property<&BattleOutcome::IsWon>("IsWon");

  BattleClass c = engine::Registry::Class<PVPManager, GameManager>("PVPManager");
  c.ForScripts();
  // The five functions share one type, so the loop runs over plain function pointers, and all add
  // to the same builder. A new list has no effect until it is named here.
  for (const auto list : {ListScene, ListBattle, ListView, ListControls, ListEnding}) list(c);
}
