// What a party battle adds to a frame pass: its pauses, its gauges and the leap to its end.

#include "dungeon/core/commands/CommandQueueManager.h"
#include "dungeon/core/run/RunPort.h"
#include "dungeonscene/controller/Scenery.h"
#include "dungeonscene/controller/presentation/FramePass.h"
#include "dungeonscene/figures/EnemyManager.h"
#include "engine/frame/Callback.h"
#include "foundation/locale/pqLang.h"
#include "partybattle/battle/PVPEngine.h"
#include "partybattle/scene/PVPManager.h"
#include "partybattle/scene/presentation/BattleCatalogue.h"
#include "scripting/fairy/FairyDialogManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

// Some steps speak by themselves. While the rest of a battle is skipped, only the log hears them.
class LogPort final : public RogueLib::RunPort {
 public:
  explicit LogPort(PVPManager& scene) : scene_(scene) {}
  void AddMessage(const std::string& text) override { scene_.Log(text); }
  // A step that asks is told that the battle is silent, whatever is_silent_demo of the scene says.
  bool IsSilentDemo() override { return true; }

 private:
  PVPManager& scene_;
};

// A pass lives for a single call: mainLoop and LogRest each make a new one. Whatever has to last
// until the next frame must therefore be kept in the scene, not here.
class BattlePass final : public FramePass {
 public:
  explicit BattlePass(PVPManager& scene)
      : FramePass(scene), scene_(scene), battle_(scene.pvpengine()) {}

  // Writes the commands still waiting to be shown, then fights the battle to its end and writes
  // each step's commands as they come.
  void LogRest() {
    LogPort listener(scene_);
    const auto log = [&](const Commands& commands) {
      // FightUnseen lets the engine speak to nobody. The listener takes its place just for the
      // time in which a batch is written, so that callbacks within the commands reach the log.
      const Port<RogueLib::RunPort> heard(listener);
      for (const RogueLib::COMMAND::DATA& command : commands) {
        // Each command has a guard of its own; one that fails costs its own line, not the rest of
        // the batch.
        engine::Guarded("command " + command.messageId, &scene_.Owner(), [&] {
          BattleCatalogue::Log({scene_, command});
        });
      }
      scene_.logBuffer.addNewLine();
    };
    // The list is emptied before it is read, so a callback that adds to it cannot disturb the
    // loop.
    log(std::exchange(scene_.viewCommandList, {}));
    FightUnseen(log);
    scene_.logBuffer.add(pqLang::T("決着！"));
  }

 private:
  using Message = RogueLib::Message;
  using Commands = std::deque<RogueLib::COMMAND::DATA>;

  // --- The gates ---

  bool IsSuspended() override {
    if (scene_.isClear) {
      // While isClear is set the frame ends here, before and after the three seconds; they only
      // decide about the music.
      if (IsPast(scene_.demoWaitStartTime, 3)) SoundManager::StopBGM();
      return true;
    }
    if (scene_.is_pvp_pause) return true;
    if (scene_.isFloorStartWait || scene_.isFairyStartWait) {
      if (scene_.fairyDialog && !parts::IsOpen(scene_.fairyDialog)) {
        // The frame that finds the dialog closed still ends here, and the battle goes on in the
        // next. If isFloorStartWait is set too, it keeps holding, since it is not lowered here.
        scene_.isFairyStartWait = false;
      }
      return true;
    }
    battle_.Pause();
    // The pace is set anew in each frame that gets past the gates, but left alone once the battle
    // is over or its result is open.
    if (!scene_.IsGameOver() && !scene_.is_disp_result) scene_.SetPace(PVPManager::Pace::Battle);
    return false;
  }

  bool PlaysDeferred() override {
    // The flag falls before the effect is played. CatchUpWithEngine then leaves the gauges as they
    // are until something raises it again, as a move does.
    if (scene_.reserveEffect > 0) scene_.redrawGuageFlag = false;
    return FramePass::PlaysDeferred();
  }

  void PlayDeferredEffect() override { BattleCatalogue::PlayDeferredEffect(scene_); }

  bool EnemyDies() override {
    if (scene_.demoEnemy > 0) scene_.redrawGuageFlag = false;
    return FramePass::EnemyDies();
  }

  std::vector<RogueLib::EnemyClass*> Enemies() const override {
    return battle_.enemyManager->FindAllEnemy();
  }

  bool IsInterrupted() override {
    if (scene_.fairyDialog && scene_.fairyDialog->Owner().IsShown()) return true;
    if (scene_.IsHeld() || scene_.is_disp_result || scene_.IsGameOver()) return true;
    // Both are needed. gameOverFlag is raised when the end is shown; the phase alone would close
    // the battle while its last commands are still waiting.
    if (!scene_.gameOverFlag || battle_.phase != RogueLib::PHASE::GAMEOVER) return false;
    scene_.EndBattle();
    return true;
  }

  // --- The engine's step ---

  void StepEngine() override { scene_.is_silent_demo ? SkipToEnd() : FramePass::StepEngine(); }

  // FightUnseen steps the engine through this too, so a skipped battle takes the same steps in the
  // same order.
  void UpdateEngine() override {
    battle_.Run();
    battle_.UpdateFrame();
  }

  void OnQueued() override {
    // The flag rises when the end is queued, which can be several commands before it is shown.
    if (IsComing(Message::BattleEnded) || IsComing(Message::PlayerFell)) {
      scene_.IsGameOverFlag = true;
    }
  }

  template <class Hear>
  void FightUnseen(Hear hear) {
    RogueLib::RunPort nobody;
    const Port<RogueLib::RunPort> unseen(nobody);
    // Tested before the first step: a battle that is over, or in phase NONE, is not stepped at all
    // and hear is not called.
    while (!battle_.IsOver() && battle_.phase != RogueLib::PHASE::NONE) {
      UpdateEngine();
      hear(RogueLib::CommandQueueManager::Instance().TakeAll());
    }
  }

  // The whole rest of the battle runs within one frame. Score, assists and turn starts are still
  // worked out for each command; only the showing is left out.
  void SkipToEnd() {
    FightUnseen([this](const Commands& commands) {
      for (const RogueLib::COMMAND::DATA& command : commands) {
        BattleCatalogue::Book(scene_, command);
        if (command.message() == Message::BattleTurnStarted) {
          BattleCatalogue::BeginTurn(scene_, command.targetNo, false);
        }
      }
    });
    scene_.IsGameOverFlag = true;
    // All real commands have been taken, the last one included. This one stands in for it, so that
    // MarkEnd still runs, raises gameOverFlag and lowers is_silent_demo; without it the battle
    // would not be closed.
    scene_.viewCommandList.emplace_back(Message::BattleEnded);
    CatchUpFigures();
    Hook("Hooks.SkipEnd");
  }

  // They have seen nothing of the rest of the battle.
  void CatchUpFigures() {
    for (RogueLib::EnemyClass* enemy : Enemies()) {
      EnemyManager* figure = scene_.EnemyFigure(enemy->enemyNo);
      if (!figure) continue;
      // Asked first, so a member from outside is reset here even if it is dead.
      if (enemy->pvpData.outside) {
        scene_.ResetVornChange(enemy->enemyNo);
      } else if (enemy->IsDead() || enemy->IsGhost) {
        figure->SetHidden();
        figure->Owner().SetActive(false);
      } else {
        figure->Owner().SetLocalPosition(scene_.CellPosition(enemy->position));
        scene_.UpdateEnemyPosition(*enemy, enemy->position);
      }
    }
    scene_.UpdateStatus(0);
  }

  // --- Showing what it has queued ---

  void Present(Catalogue::Showing& showing) override { BattleCatalogue::Present(showing); }

  void CatchUpWithEngine() override {
    scene_.UpdateStatusIcons();
    if (scene_.redrawGuageFlag) scene_.UpdatePartyGauges();
  }

  PVPManager& scene_;
  RogueLib::PVPEngine& battle_;
};

}  // namespace

void PVPManager::mainLoop() {
  if (isStarted) BattlePass(*this).Run();
}

// In the next frame: a script may ask for the result in the middle of a step.
engine::Routine PVPManager::LogRest() {
  co_await engine::NextFrame();
  // Asked after the wait, as the result may have been closed again in that frame.
  if (is_disp_result) BattlePass(*this).LogRest();
}

void PVPManager::ForgetShown() {
  viewCommandList.clear();
  assistEntry.Stop();
  logBuffer.reset(101);
  SetActiveMessageWindow(false);
  SetMessageWindowText("");
  for (const ObjectRef& shade : {objSoulHacker, objOverKillFilter, ObjSilentDemoFilter}) {
    parts::Show(shade, false);
  }
  parts::Remove(dispTurnStartStop);
  // hasFeverBegun has to fall with the others, or over-kill hits of the next battle would count
  // before its own OverKillTurn.
  for (bool* flag :
       {&is_message_wait, &waitFromLuaCoroutine, &isWarp, &isMove, &isCriticalHit,
        &isCriticalDamage, &isLandmine, &isAllDestroy, &is_silent_demo, &hasFeverBegun}) {
    *flag = false;
  }
  reserveEffect = demoEnemy = destroyEnemy = now_turn = spokenOf = 0;
  // Raised rather than lowered, so that the gauges are drawn when the first list has been shown.
  redrawGuageFlag = IsGameOverFlag = true;
}
