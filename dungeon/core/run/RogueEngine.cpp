#include "dungeon/core/run/RogueEngine.h"

#include <utility>

#include "dungeon/core/commands/CommandHelper.h"
#include "dungeon/core/commands/CommandQueueManager.h"
#include "dungeon/core/input/InputManager.h"
#include "dungeon/core/run/RogueDataManager.h"
#include "dungeon/core/run/RunPort.h"
#include "engine/system/Clock.h"
#include "engine/system/Log.h"

namespace RogueLib {
namespace {

engine::Ref<RogueEngine> instance;

}  // namespace

using COMMAND::ACTION;
using COMMAND::Helper;

RogueEngine::RogueEngine(FloorMap& map, RunSave& save, std::unique_ptr<PlayerSide> player,
                         std::unique_ptr<EnemySide> enemies)
    : mapManager(map),
      loadsaveManager(save),
      playerManager(std::move(player)),
      enemyManager(std::move(enemies)) {
  instance = this;
  InputManager::Instance() = {};
  RogueDataManager::InitializeRandom(0, 0);
  Reset();
}

bool RogueEngine::HasInstance() { return bool(instance); }
RogueEngine& RogueEngine::Instance() { return *instance; }

void RogueEngine::UpdateFrame(bool isMainLoop) {
  isMainLoop_ = isMainLoop;
  switch (phase) {
    case PHASE::NONE:
      return;
    case PHASE::GAMEOVER:
    case PHASE::GAMEOVERING:
    case PHASE::EXITGAME:
      mainloop_ = MAINLOOP::NONE;
      return;
    default:
      break;
  }
  systemData_.AddPlayTime(engine::Clock::DeltaTime());
  if (mapManager.ExecDelayEvent()) return;
  while (Step()) {
  }
  RunStepsAfterUpdate();
}

bool RogueEngine::GoOn(PHASE next) {
  phase = next;
  return true;
}

bool RogueEngine::Step() {
  PlayerSide& player = *playerManager;
  EnemySide& enemies = *enemyManager;
  switch (phase) {
    case PHASE::TURN_START:
      StartTurn();
      return GoOn(PHASE::PLAYER_ACTION_DECISION);
    case PHASE::PLAYER_ACTION_DECISION:
      if (std::exchange(isBootFirst_, false)) SearchPlayerAutoDirection(true);
      if (mainloop_ != MAINLOOP::PAUSE) player.turnDecision();
      return phase != PHASE::PLAYER_ACTION_DECISION;
    case PHASE::PLAYER_ALLDEAD:
      phase = PHASE::GAMEOVER;
      return false;
    case PHASE::PLAYER_ACTION:
      player.turnAction();
      if (phase == PHASE::EVENT_WAIT) engine::Log::Write("PHASE.EVENT_WAIT ?");
      return phase != PHASE::PLAYER_ACTION_DECISION && phase != PHASE::EVENT_WAIT;
    case PHASE::PLAYER_ATTACK:
      player.turnExecuteAttack();
      return GoOn(PHASE::ATTACK_ENEMY_ACTION_DECISION);
    case PHASE::ATTACK_ENEMY_ACTION_DECISION:
      enemies.TurnPlayerAttackDecision();
      return GoOn(PHASE::ATTACK_ENEMY_ATTACK);
    case PHASE::ATTACK_ENEMY_ATTACK:
      enemies.TurnCounterAttack();
      return GoOn(PHASE::PLAYER_MOVE);
    case PHASE::PLAYER_MOVE:
      player.turnExecuteMove();
      return GoOn(PHASE::TRAP);
    case PHASE::TRAP:
      player.turnExecuteTrap();
      return GoOn(PHASE::ENEMY_ACTION_DECISION);
    case PHASE::ENEMY_ACTION_DECISION:
      return GoOn(PHASE::EVENT);
    case PHASE::EVENT:
      player.turnExecuteEvent();
      return false;
    case PHASE::EVENT_WAIT:
      player.turnExecuteEventWait();
      return phase != PHASE::EVENT_WAIT;
    case PHASE::ENEMY_MOVE:
      enemies.TurnDecision();
      return GoOn(PHASE::ENEMY_MOVE_EXECUTE);
    case PHASE::ENEMY_MOVE_EXECUTE:
      enemies.TurnExecuteAttack();
      return GoOn(PHASE::ENEMY_ATTACK);
    case PHASE::ENEMY_ATTACK:
      enemies.TurnExecuteMove();
      return GoOn(PHASE::TURN_END);
    case PHASE::TURN_END:
      EndTurn();
      return GoOn(PHASE::TURN_START);
    default:
      return false;  // no step: somebody else has to set the next phase
  }
}

// A full turn starts when nobody has an action left; until then the quick ones act again.
void RogueEngine::StartTurn() {
  const bool isFullTurn = playerManager->isEndOfTurn() && enemyManager->IsEndOfTurn();
  if (isFullTurn) {
    loadsaveManager.SaveBuffer();
    ++mapManager.stageTurnCounter;
    playerManager->turnExecuteStatusRecovery();
  }
  playerManager->turnStart(isFullTurn);
  enemyManager->TurnStart(isFullTurn);
  SendPhaseStart();
}

void RogueEngine::EndTurn() {
  if (!InputManager::Instance().IsEmurateing()) SearchPlayerAutoDirection(true);
  playerManager->turnEnd();
  enemyManager->TurnEnd();
}

void RogueEngine::SendPhaseStart() {
  Helper::Add(ACTION::SYSTEM, Message::TurnStarted);
  if (playerManager->IsCheckMoveReady()) return;

  const POINT& cell = playerManager->Player().position;
  Port<RunPort>::Get().SendLog("playerPositionError\tSendPhaseStart\t" +
                               std::to_string(stageData_.dungeonId) + "\t" +
                               std::to_string(stageData_.stageId) + "\t" +
                               std::to_string(RogueDataManager::Random().Seed()) + "\t" +
                               cell.ToString() + "\t" + std::to_string(mapManager.FloorBit(cell)));
  Helper::Add(ACTION::SYSTEM, Message::PositionError);
}

void RogueEngine::PauseFlip() {
  if (mainloop_ == MAINLOOP::NONE) return;
  mainloop_ = mainloop_ == MAINLOOP::RUN ? MAINLOOP::PAUSE : MAINLOOP::RUN;
}

void RogueEngine::SetMainloop(MAINLOOP state) {
  if (phase == PHASE::PLAYER_ACTION_DECISION) mainloop_ = state;
}

}  // namespace RogueLib
