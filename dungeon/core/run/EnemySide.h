#pragma once

namespace RogueLib {

class EnemyBase;

// The enemies' half of a turn, as the engine drives it; EnemyManager is the whole of it.
class EnemySide {
 public:
  virtual ~EnemySide() = default;

  virtual EnemyBase* Enemy(int enemyNo) = 0;  // none for a number outside the roster
  virtual bool IsSpawnBoss() const = 0;       // a living boss is on the floor

  virtual void Reset() = 0;          // a new run
  virtual void ResetDecision() = 0;  // after a continue: nobody has an action left

  // The steps of a turn, in this order. They leave the phase to the engine.
  virtual void TurnFirst() = 0;                 // a floor starts
  virtual bool IsEndOfTurn() const = 0;         // no enemy has an action left
  virtual void TurnStart(bool isFullTurn) = 0;  // a full turn gives new actions
  virtual void TurnPlayerAttackDecision() = 0;
  virtual void TurnCounterAttack() = 0;  // by those whom the player has just hit
  virtual bool TurnDecision() = 0;
  virtual void TurnExecuteAttack() = 0;
  virtual void TurnExecuteMove() = 0;
  virtual void TurnEnd() = 0;
};

}  // namespace RogueLib
