// From the last blow to the result, and from there home or into the replay.

#include "account/Progress.h"
#include "dungeonscene/controller/RunAccess.h"
#include "dungeonscene/controller/Scenery.h"
#include "dungeonscene/effects/GameEffectCreator.h"
#include "dungeonscene/figures/EnemyManager.h"
#include "dungeonscene/hud/DialogGameOver.h"
#include "engine/frame/Callback.h"
#include "engine/stream/StreamWait.h"
#include "engine/ui/Button.h"
#include "foundation/Configure.h"
#include "foundation/locale/pqLang.h"
#include "foundation/scene/SceneNames.h"
#include "home/controller/HomeManager.h"
#include "masterdata/tables/dungeon/DungeonData.h"
#include "partybattle/battle/PVPEngine.h"
#include "partybattle/scene/PVPManager.h"
#include "partybattle/scene/records/PVPManagerParam.h"
#include "partybattle/scene/result/PVPResultDialogManager.h"
#include "partybattle/scene/tower/OverKillManager.h"
#include "scripting/fairy/tips/TipsDialog.h"
#include "scripting/host/ScriptMachine.h"
#include "services/dialogs/MessageBox.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

constexpr float kBeforeResult = 4;  // seconds, in which the closing tune is heard
constexpr const char* kResultMusic = "bgm_pvp_result";

void Proclaim(PVPManager& scene, const char* jingle, const char* voice, const char* effect) {
  SoundManager::PlaySE(jingle);
  SoundManager::PlaySEdeley(voice, 1);
  if (scene.m_effectCreator) {
    scene.m_effectCreator->CreateEffectOnParent(effect, scene._UIEffectRoot);
  }
}

engine::Routine Celebrate(PVPManager& scene) {
  try {
    // The celebration waits for the script to end. If the script fails, the error is reported and
    // the victory is shown all the same.
    co_await engine::EndOf(ScriptMachine::ExecuteThreadWithFunctionName("Hooks.BossDead", {}));
  } catch (const engine::Error&) {
    engine::ReportError(std::current_exception(), "Hooks.BossDead");
  }
  for (const RogueLib::EnemyClass* member : scene.pvpengine().FindInParty(1)) {
    EnemyManager* figure = scene.EnemyFigure(member->enemyNo);
    if (figure) figure->SetDirection(RogueLib::DIRECTION::SOUTH, true);
  }
  Proclaim(scene, "jingle_pvp_win", "yousei_36_won", "Effect176_PvpWin");
}

// A result or a question takes the place of the battle.
void StopShowing(PVPManager& scene) {
  if (parts::IsOpen(scene.messageLogWindow)) scene.OpenPVPLogWindow();
  scene.enableSystemButton(false);
  // The routines that wait to open a result test this flag, so a result the player has already
  // opened isn't opened a second time.
  scene.is_disp_result = true;
  scene.SetPace(PVPManager::Pace::Plain);
  if (!scene.is_gameover) SoundManager::StopBGM();  // else it is the closing tune
}

void ShowTowerResult(PVPManager& scene) {
  SoundManager::PlayBGM(kResultMusic);
  engine::Ref(scene.ResultDialog())->SetResultSoloDuel(scene.is_pvp_win, scene.IsBossStage());
}

void GoHome(PVPManager& scene) {
  // Set before the routine starts, so that OnReplay and an unforced OnBackHome do nothing while
  // the scene is being left.
  scene.startBack = true;
  scene.StartRoutine(scene.nextHomeScene());
}

}  // namespace

void PVPManager::EndBattle() {
  RogueLib::PVPEngine& battle = pvpengine();
  battle.phase = RogueLib::PHASE::GAMEOVERING;
  gameOverFlag = false;
  // StopShowing and dispResult read this flag: once it is set, they leave the music alone, and the
  // result's music is up to the waiting routine.
  is_gameover = true;
  AddMessage(pqLang::T("決着！"));
  SoundManager::StopBGM();
  UpdatePartyGauges();
  SetPace(Pace::Plain);
  // The routine is kept so that OnReplay can stop it. It and the lines below go by is_pvp_win,
  // which therefore has to be settled before this method is called.
  resultWait = StartRoutine(IsSoloDuelMode() ? dispResultDialogOrContinue() : dispResultDialog());

  // Taken before the engine runs on below, so that the automatic test and the stage report both
  // get the state at the last blow.
  const BattleOutcome shown = BattleOutcome::Of(battle);
  if (PvpAutoTest::IsOn()) pvpAutoTest.GameOver(shown.p1hp, shown.p2hp, shown.turn);
  if (is_pvp_win) {
    StartRoutine(Celebrate(*this));
  } else {
    const bool withdraws = IsSoloDuelMode() && IsBossStage();
    Proclaim(*this, "jingle_pvp_lose", "yousei_31_lost",
             withdraws ? "Effect214_TowerWithdrawal" : "Effect177_PvpLose");
  }
  if (IsSoloDuelMode()) ReportStageResult(shown);

  MessageWait(0.6f);
  viewCommandList.clear();
  // MessageWait has paused the engine, unless this is a silent demo; this sets it going again
  // while the message wait itself stays on. The commands still waiting to be shown are dropped
  // first.
  battle.Run();
  battle.UpdateFrame();
}

// --- the results ---

engine::Routine PVPManager::dispResultDialog() {
  co_await engine::Seconds(kBeforeResult);
  // Played before the test below, because a result that was opened during the wait has left the
  // music to this routine.
  SoundManager::PlayBGM(kResultMusic);
  if (is_disp_result) co_return;
  dispResult();
  if (PvpAutoTest::IsOn()) OnBackHome(false);
}

engine::Routine PVPManager::dispResultDialogOrContinue() {
  co_await engine::Seconds(kBeforeResult);
  // A won stage shows no dialog here: in the tower, dispResult only sets EndMainFlag. A lost one
  // leads to the question whether to continue.
  if (!is_disp_result) is_pvp_win ? dispResult() : dispDialogContinue();
}

void PVPManager::dispResult() {
  SetPace(Pace::Plain);
  if (IsSoloDuelMode()) EndMainFlag = true;
  if (IsSoloDuelMode() || is_disp_result) return;
  StopShowing(*this);
  // The player has skipped ahead while the battle was still going, so the rest goes into the log
  // and the music starts at once. After the regular end, dispResultDialog sees to the music.
  if (!is_gameover) {
    StartRoutine(LogRest());
    SoundManager::PlayBGM(kResultMusic);
  }
  if (auto* log = parts::Find<engine::Button>(buttonLogView)) log->SetEnabled(true);
  Ref<PVPResultDialogManager>(ResultDialog())->SetResult(is_pvp_win);
}

void PVPManager::dispSoloDuelResult() {
  if (!IsSoloDuelMode()) return;
  if (overKillManager) overKillManager->EndOverKillMode();
  // The dungeon is marked as cleared without a look at is_pvp_win, so the caller must know that
  // the run has been won.
  Progress::MarkDungeon(pvpparam().Tower().DungeonId, Progress::kCleared);
  EndMainFlag = true;
  StopShowing(*this);
  parts::Show(buttonLogView, false);
  ShowTowerResult(*this);
}

void PVPManager::dispDialogContinue() {
  if (!IsSoloDuelMode()) return;
  StopShowing(*this);
  // Where the dungeon allows no continue, the question is left out and the result comes straight
  // away.
  if (run::Dungeon(pvpparam().Tower().DungeonId).NoContinue) return ShowTowerResult(*this);
  dialogGameOver->Owner().SetActive(true);
  dialogGameOver->SetNextButton();
  parts::Show(dialogGameOver->windowBack, true);  // nobody can call a helper any more
}

// --- their buttons ---

void PVPManager::OnResult() {
  if (!is_play_game) return;
  SoundManager::PlaySE("button_on");
  if (!IsSoloDuelMode()) return dispResult();
  if (gameOverFlag || is_gameover) return;  // nothing is left to skip
  // The tower has no result to jump to in mid-run, so the stage is played on silently; MessageWait
  // no longer holds it up while this is set.
  is_silent_demo = true;
  parts::Show(ObjSilentDemoFilter, true);
  SetPace(Pace::Plain);
}

void PVPManager::OnReplay() {
  if (startBack || !playFlag || IsSoloDuelMode()) return;
  SoundManager::StopBGM();
  SoundManager::PlaySE("button_on");
  startBack = true;
  playFlag = is_disp_result = is_pvp_pause = false;
  // The flag that would hold back the old result has just been cleared, so without this stop a
  // wait of up to four seconds could still open it over the replay.
  resultWait.Stop();
  enableSystemButton(false);
  SetPace(Pace::Plain);
  if (PVPResultDialogManager* dialog = ResultDialog()) dialog->Reset();
}

void PVPManager::OnLoseSoloDuel() {
  if (!IsSoloDuelMode()) return;
  dialogGameOver->CloseDialog();
  ShowTowerResult(*this);
}

void PVPManager::OnBackHome(bool force) {
  if (startBack && !force) return;
  SoundManager::PlaySE("button_on");
  if (IsSoloDuelMode()) {
    startBack = true;
    return LeaveTower();
  }
  // Advice is for a duel freshly lost; a replay or an automatic test goes home without it.
  const bool needsAdvice = !is_pvp_win && !IsReplayMode() && !PvpAutoTest::IsOn();
  TipsDialog* tips = needsAdvice ? TipsDialog::Instance() : nullptr;
  if (tips) {
    // The dialog may outlast the scene, so the callback holds a reference that it can test, and
    // not a bare `this`.
    tips->OpenRandombyGroup("Tips:DTIPS", [self = Ref<PVPManager>(this)](int) {
      if (self) GoHome(*self);
    });
  }
  // With no tips open, nothing would call back, so the way home starts here.
  if (!parts::IsOpen(Ref<TipsDialog>(tips))) GoHome(*this);
}

void PVPManager::OnRetireBackHome() {
  SetPace(Pace::Plain);
  GoHome(*this);
}

void PVPManager::NextUploadPVP() {
  if (Configure::GetBool("PlayRecorder.Rec")) SoundManager::PlaySE("button_on");
}

engine::Routine PVPManager::nextHomeScene() {
  // Cleared first, so that after a tower run the home scene doesn't get the panel of an earlier
  // duel. It has to be set before LeaveFor.
  HomeManager::Param = nullptr;
  if (!IsSoloDuelMode()) {
    HomeManager::Param = std::make_shared<HomeManager::SceneParam>();
    HomeManager::Param->frameUrl = IsPvpPlayMode() ? "Panel(31_PvP)" : "PvpHistory";
  }
  scenery::LeaveFor(scenes::kHome);
  co_await engine::NextFrame();
}

void PVPManager::LeaveWithError() {
  SetPace(Pace::Plain);
  // The scene is left from the message's callback, not right after the message is opened.
  MessageBox::Tell({"System:PVP_FIELD_ERROR", {}, "System:ERROR"}, this, [this] { GoHome(*this); });
}
