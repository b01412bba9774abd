// Once a frame: wait for what is being shown, else let the engine take a step, and show what that
// has queued. The engine never runs while a command is still to be shown.

#include <algorithm>

#include "dungeon/core/commands/CommandQueueManager.h"
#include "dungeon/core/run/RunPort.h"
#include "dungeonscene/figures/EnemyManager.h"
#include "dungeonscene/map/MapChipManager.h"
#include "partybattle/battle/PVPEngine.h"
#include "partybattle/scene/PVPManager.h"
#include "partybattle/scene/presentation/BattleCatalogue.h"
#include "scripting/fairy/FairyDialogManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

using engine::Clock;
using RogueLib::Message;
using RogueLib::COMMAND::DATA;

// Both messages end a battle, whoever has won it, and both lead to the same row, MarkEnd.
bool IsLastWord(const DATA& command) {
  return command.message() == Message::BattleEnded || command.message() == Message::PlayerFell;
}

// --- Each of these answers whether the frame ends with it ---

bool IsHeldFromOutside(PVPManager& scene) {
  if (scene.isClear) {
    // With a start at 10 s the music is stopped in the first frame after 13 s, and again in each
    // one that is still held.
    if (Clock::Time() > scene.demoWaitStartTime + 3) SoundManager::StopBGM();
    return true;
  }
  if (scene.is_pvp_pause) return true;
  if (!scene.isFloorStartWait && !scene.isFairyStartWait) return false;
  // Even the frame that lowers the flag is held. The battle goes on in the next one, unless
  // isFloorStartWait is still set.
  if (scene.fairyDialog && !parts::IsOpen(scene.fairyDialog)) scene.isFairyStartWait = false;
  return true;
}

// Holds the frame while something moves and its time is not over, and counts in stoppedTime how
// long the field has been still since.
bool WaitsForMove(PVPManager& scene) {
  const MapChipManager* chips = MapChipManager::Instance();
  if (scene.isMove || (chips && chips->Moveing())) {
    if (Clock::Time() <= scene.moveDemoStartTime + scene.moveDemoDurationTime) {
      scene.stoppedTime = 0;
      // Assigns and answers in one: moveFlag tells the first frame after the move that there was
      // one.
      return scene.moveFlag = true;
    }
    // When the time is over the move is ended from here, and the same frame goes on to its other
    // work.
    scene.EndMapMove();
  }
  if (std::exchange(scene.moveFlag, false)) {
    scene.stoppedTime = 0;
  } else if (scene.stoppedTime > -1) {
    // With frames of 0.2 s, stoppedTime goes 0, 0.2, 0.4, 0.6 and then -1. There it stays until
    // the next move, so -1 means that the half second has passed.
    scene.stoppedTime = scene.stoppedTime > 0.5f ? -1 : scene.stoppedTime + Clock::DeltaTime();
  }
  return false;
}

bool WaitsForMessage(PVPManager& scene) {
  if (!scene.is_message_wait) return false;
  const float seconds = scene.messageWaitDurationTime;
  // A wait of 0.6 s begun at 5 s holds up to 5.6 s. The frame that calls NextMessage also ends, so
  // the next command is shown in a later one.
  if (Clock::Time() > scene.messageWaitStartTime + seconds) scene.NextMessage();
  return true;
}

bool PlaysDeferredEffect(PVPManager& scene) {
  if (scene.reserveEffect < 1) return false;
  // Lowered before the effect plays, so that an effect which asks for the gauges again is not
  // overruled.
  scene.redrawGuageFlag = false;
  BattleCatalogue::PlayDeferredEffect(scene);
  return true;
}

bool WaitsForDeath(PVPManager& scene) {
  if (scene.demoEnemy < 1) return false;
  scene.redrawGuageFlag = false;
  const EnemyManager* figure = scene.EnemyFigure(scene.demoEnemy);
  // Without a figure there is no death to watch, and the member counts as fallen at once.
  if (figure && figure->IsDemoDead()) return true;
  ++scene.destroyEnemy;
  // Once raised, the flag stays up, even if a living member joins later.
  scene.isAllDestroy |= std::ranges::all_of(scene.pvpengine().enemyManager->FindAllEnemy(),
                                            &RogueLib::EnemyClass::IsDead);
  // Cleared only when the death has been seen to its end, so each one is counted once in
  // destroyEnemy.
  scene.demoEnemy = 0;
  scene.updateItemTrap();
  return true;
}

// --- The engine's step ---

void Step(PVPManager& scene) {
  BattleCatalogue::CallHook("Hooks.RogueEngineBeforeRun");
  scene.pvpengine().Run();
  scene.pvpengine().UpdateFrame();
  BattleCatalogue::CallHook("Hooks.RogueEngineAfterRun");

  // Replaces the list, so it must be empty by now; mainLoop calls this only then.
  scene.viewCommandList = RogueLib::CommandQueueManager::Instance().TakeAll();
  scene.isDemo = !scene.viewCommandList.empty();
  if (scene.isDemo) scene.logBuffer.addNewLine();
  // The whole batch is searched before any of it is shown: a landmine in third place is already
  // known while the first command plays.
  for (const DATA& command : scene.viewCommandList) {
    if (IsLastWord(command)) scene.IsGameOverFlag = true;
    if (command.message() == Message::LandmineExploded) scene.isLandmine = true;
  }
}

// The figures have seen nothing of the rest of the battle.
void CatchUp(PVPManager& scene) {
  for (RogueLib::EnemyClass* enemy : scene.pvpengine().enemyManager->FindAllEnemy()) {
    EnemyManager* figure = scene.EnemyFigure(enemy->enemyNo);
    if (!figure) continue;
    // A member from outside is reset whether dead or alive; only the others are hidden or put on
    // the engine's cell.
    if (enemy->pvpData.outside) {
      scene.ResetVornChange(enemy->enemyNo);
    } else if (enemy->IsDead() || enemy->IsGhost) {
      figure->SetHidden();
      figure->Owner().SetActive(false);
    } else {
      figure->Owner().SetLocalPosition(scene.CellPosition(enemy->position));
      scene.UpdateEnemyPosition(*enemy, enemy->position);
    }
  }
  scene.UpdateStatus(0);
}

void SkipToEnd(PVPManager& scene) {
  RogueLib::PVPEngine& battle = scene.pvpengine();
  RogueLib::RunPort nobody;
  Port<RogueLib::RunPort> unseen(nobody);
  // Each round takes all that was queued, so nothing of the skipped battle is left to be shown
  // afterwards.
  while (!battle.IsOver() && battle.phase != RogueLib::PHASE::NONE) {
    battle.Run();
    battle.UpdateFrame();
    for (const DATA& command : RogueLib::CommandQueueManager::Instance().TakeAll()) {
      BattleCatalogue::Book(scene, command);
      if (command.message() == Message::BattleTurnStarted) {
        BattleCatalogue::BeginTurn(scene, command.targetNo, false);
      }
    }
  }
  // Closed before the figures and the script are called, so that their words do not go to nobody.
  unseen.Close();
  scene.IsGameOverFlag = true;
  // Stands for the real end, which was taken in the loop. Walk shows it in this same frame, and
  // MarkEnd then lowers is_silent_demo; otherwise the next frame would skip again.
  scene.viewCommandList.emplace_back(Message::BattleEnded);
  CatchUp(scene);
  BattleCatalogue::CallHook("Hooks.SkipEnd");
}

// A command leaves the list before it is shown: whatever it calls may change the list.
void Walk(PVPManager& scene) {
  // A wait may have begun since the frame was checked, for the boss's turn or a hook during a skip
  // may ask for one.
  if (scene.is_message_wait || scene.viewCommandList.empty()) return;
  bool refreshesFloor = false;
  for (bool goesOn = true; goesOn && !scene.viewCommandList.empty();) {
    const DATA command = std::move(scene.viewCommandList.front());
    scene.viewCommandList.pop_front();
    BattleCatalogue::Showing showing{scene, command};
    BattleCatalogue::Present(showing);
    refreshesFloor |= showing.refreshesFloor;
    goesOn = showing.walk == BattleCatalogue::kGoOn;
  }
  // The engine has already finished its step. Gauges drawn earlier would give away what the
  // remaining commands are still to show.
  if (scene.viewCommandList.empty()) {
    scene.UpdateStatusIcons();
    if (scene.redrawGuageFlag) scene.UpdatePartyGauges();
  }
  // Done once after the walk, however many of its commands have asked for it.
  if (refreshesFloor) scene.updateItemTrap();
}

}  // namespace

void PVPManager::mainLoop() {
  if (!isStarted) return;
  isDemo = true;
  checkMessageWindow();
  if (IsHeldFromOutside(*this)) return;
  pvpengine().Pause();
  if (!IsGameOver() && !is_disp_result) SetPace(Pace::Battle);
  // The order counts: while a move holds the frame, the message's wait is not even looked at.
  if (WaitsForMove(*this) || WaitsForMessage(*this)) return;
  if (PlaysDeferredEffect(*this) || WaitsForDeath(*this)) return;
  const bool fairySpeaks = fairyDialog && fairyDialog->Owner().IsShown();
  if (fairySpeaks || IsHeld() || is_disp_result || IsGameOver()) return;
  // Comes after the waits, so the last show is over before the battle is closed.
  if (gameOverFlag && pvpengine().phase == RogueLib::PHASE::GAMEOVER) return EndBattle();

  if (viewCommandList.empty()) is_silent_demo ? SkipToEnd(*this) : Step(*this);
  Walk(*this);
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
  for (bool* flag : {&is_message_wait, &waitFromLuaCoroutine, &isWarp, &isMove, &isCriticalHit,
                     &isCriticalDamage, &isLandmine, &isAllDestroy, &is_silent_demo}) {
    *flag = false;
  }
  // With reserveEffect and demoEnemy at 0, the next battle does not begin with an effect or a
  // death of the last one.
  reserveEffect = demoEnemy = destroyEnemy = now_turn = 0;
  redrawGuageFlag = IsGameOverFlag = true;
}
