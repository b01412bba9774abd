/*
 * Runs the dungeon's turn as a state machine over the phase. An update repeats Step until one
 * answers false; each Step hands its work to TurnSteps and then sets the next phase, or lets the
 * work choose it. What the scene must learn goes onto the command queue. After TURN_END the loop
 * runs straight on into TURN_START and the next decision.
 */
#include "dungeon/core/run/RogueEngine.h"

#include <utility>

#include "dungeon/Run.h"
#include "dungeon/core/commands/CommandQueueManager.h"
#include "dungeon/core/input/InputManager.h"
#include "dungeon/save/LoadSaveManager.h"
#include "engine/frame/Callback.h"
#include "engine/system/Clock.h"
#include "engine/system/Log.h"

namespace RogueLib {
namespace {

engine::Ref<RogueEngine> instance;

}  // namespace

using COMMAND::ACTION;
using COMMAND::DATA;

RogueEngine::RogueEngine(MapManager& map, LoadSaveManager& save)
    : Battle(map),
      loadsaveManager(&save),
      playerManager(std::make_unique<PlayerManager>()),
      enemyManager(std::make_unique<EnemyManager>()),
      steps(std::make_unique<TurnSteps>(*playerManager, *enemyManager)) {
  // Set before Reset, so that whatever Reset reaches can already find the engine through
  // Instance().
  instance = this;
  InputManager::Instance() = {};
  RogueDataManager::InitializeRandom(0, 0);
  Reset();
}

RogueEngine::~RogueEngine() { EndLife(); }

bool RogueEngine::HasInstance() { return bool(instance); }
RogueEngine& RogueEngine::Instance() { return *instance; }

void RogueEngine::UpdateFrame(bool isMainLoop) {
  if (isUpdating_) return;  // a script has called from inside a step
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
  // Counts the time spent on delayed events and on waiting for the player as well, because it
  // comes before both.
  systemData_.AddPlayTime(engine::Clock::DeltaTime());
  if (mapManager->ExecDelayEvent()) return;
  isUpdating_ = true;
  engine::Guarded("a turn", nullptr, [this] {
    while (Step()) {
    }
  });
  // Guarded keeps a failure from skipping this line. With the flag left set, every later update
  // would return at once.
  isUpdating_ = false;
  RunStepsAfterUpdate();
}

bool RogueEngine::Take(TurnSteps::Step step) {
  return engine::Guarded("a step of the turn", nullptr, [&] { steps->Take(step); });
}

// Sets the phase after the step, so it replaces one that the step may have set, and a failed step
// cannot hold the turn up.
bool RogueEngine::GoOn(TurnSteps::Step step, PHASE next) {
  Take(step);
  phase = next;
  return true;
}

// For the steps that choose the next phase themselves.
void RogueEngine::Steer(TurnSteps::Step step, PHASE afterFailure) {
  // After a failure the phase may still be the old one, and the same step would fail again at each
  // update. A failed DecidePlayer, for example, goes on to PLAYER_ACTION.
  if (!Take(step)) phase = afterFailure;
}

bool RogueEngine::Step() {
  using enum TurnSteps::Step;
  using enum PHASE;
  switch (phase) {
    case TURN_START:
      StartTurn();
      phase = PLAYER_ACTION_DECISION;
      return true;
    case PLAYER_ACTION_DECISION:
      // The flag is cleared as it is read, since this phase comes up at every update while the
      // player thinks.
      if (std::exchange(isBootFirst_, false)) Take(FacePlayer);
      if (mainloop_ != MAINLOOP::PAUSE) Steer(DecidePlayer, PLAYER_ACTION);
      // An unchanged phase means that there is no decision yet, or a pause. Going on would loop
      // without end inside one update.
      return phase != PLAYER_ACTION_DECISION;
    case PLAYER_ALLDEAD:
      phase = GAMEOVER;
      return false;
    case PLAYER_ACTION:
      Steer(RunCommand, ATTACK_ENEMY_ACTION_DECISION);
      if (phase == EVENT_WAIT) engine::Log::Write("PHASE.EVENT_WAIT ?");
      return phase != PLAYER_ACTION_DECISION && phase != EVENT_WAIT;
    case PLAYER_ATTACK:
      return GoOn(PlayerAttack, ATTACK_ENEMY_ACTION_DECISION);
    case ATTACK_ENEMY_ACTION_DECISION:
      return GoOn(EnemiesAnswer, ATTACK_ENEMY_ATTACK);
    case ATTACK_ENEMY_ATTACK:
      return GoOn(EnemiesCounter, PLAYER_MOVE);
    case PLAYER_MOVE:
      return GoOn(PlayerMove, TRAP);
    case TRAP:
      return GoOn(Trap, ENEMY_ACTION_DECISION);
    case ENEMY_ACTION_DECISION:
      // Nothing is decided here: the enemies choose at ENEMY_MOVE, after the player's event.
      phase = EVENT;
      return true;
    case EVENT:
      Steer(Event, ENEMY_MOVE);
      return false;
    case EVENT_WAIT:
      Steer(EventWait, ENEMY_MOVE);
      return phase != EVENT_WAIT;
    case ENEMY_MOVE:
      return GoOn(DecideEnemies, ENEMY_MOVE_EXECUTE);
    case ENEMY_MOVE_EXECUTE:
      return GoOn(EnemiesAttack, ENEMY_ATTACK);
    case ENEMY_ATTACK:
      return GoOn(EnemiesMove, TURN_END);
    case TURN_END:
      // Emulated keys mean that a walk is under way, which keeps its own facing.
      if (!InputManager::Instance().IsEmurateing()) Take(FacePlayer);
      Take(EndPlayerTurn);
      return GoOn(EndEnemiesTurn, TURN_START);
    default:
      return false;  // no step: somebody else has to set the next phase
  }
}

// A full turn starts when nobody has an action left; until then the quick ones act again.
void RogueEngine::StartTurn() {
  using enum TurnSteps::Step;
  // If the player is done but a quick enemy has an action left, this is a sub-turn: no save, no
  // turn count and no recovery.
  const bool isFullTurn = playerManager->isEndOfTurn() && enemyManager->IsEndOfTurn();
  if (isFullTurn) {
    // Saved before the map's turn and the recovery, so the buffer holds the state from which this
    // turn starts.
    loadsaveManager->SaveBuffer();
    mapManager->turnStart();
    Take(RecoverPlayer);
  }
  Take(isFullTurn ? StartFullTurn : StartSubTurn);
  SendPhaseStart();
}

void RogueEngine::SendPhaseStart() {
  DATA(ACTION::SYSTEM, Message::TurnStarted).Queue();
  if (playerManager->IsCheckMoveReady()) return;

  const POINT& cell = playerManager->playerClass.position;
  run::Scene().SendLog("playerPositionError\tSendPhaseStart\t" +
                       std::to_string(stageData_.dungeonId) + "\t" +
                       std::to_string(stageData_.stageId) + "\t" +
                       std::to_string(run::Dice().Seed()) + "\t" + cell.ToString() + "\t" +
                       std::to_string(static_cast<int>(mapManager->mapArray[cell].floorBit)));
  DATA(ACTION::SYSTEM, Message::PositionError).Queue();
}

}  // namespace RogueLib
