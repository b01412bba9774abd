#pragma once

namespace RogueLib {

class EnemyManager;
class PlayerManager;

// What the two sides do in a turn, in the order in which the engine asks for it. Tests of the turn
// machine put a record of these calls in their place.
class TurnSteps {
 public:
  enum class Step {
    RecoverPlayer,  // before each full turn
    StartFullTurn,
    StartSubTurn,  // for those who still have an action
    FacePlayer,
    DecidePlayer,  // sets the phase; leaves it while it waits for input
    RunCommand,    // sets the phase
    PlayerAttack,
    EnemiesAnswer,
    EnemiesCounter,
    PlayerMove,
    Trap,
    Event,      // sets ENEMY_MOVE, or EVENT_WAIT at a goal
    EventWait,  // sets ENEMY_MOVE once the wait has been released
    DecideEnemies,
    EnemiesAttack,
    EnemiesMove,
    EndPlayerTurn,
    EndEnemiesTurn,
  };

  TurnSteps(PlayerManager& player, EnemyManager& enemies) : player_(player), enemies_(enemies) {}
  virtual ~TurnSteps() = default;

  virtual void Take(Step step);

 private:
  void Start(bool isFullTurn);

  PlayerManager& player_;
  EnemyManager& enemies_;
};

}  // namespace RogueLib
