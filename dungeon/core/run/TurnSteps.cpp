/*
 * Turns each step of a turn into one call on the player's or the enemies' manager; starting a turn
 * calls both. No phase or order is kept here: the caller chooses the next step, and some of the
 * calls set the phase that it goes by.
 */
#include "dungeon/core/run/TurnSteps.h"

#include "dungeon/enemy/EnemyManager.h"
#include "dungeon/player/PlayerManager.h"

namespace RogueLib {

void TurnSteps::Take(Step step) {
  switch (step) {
    case Step::RecoverPlayer:
      return player_.turnExecuteStatusRecovery();
    case Step::StartFullTurn:
      return Start(true);
    case Step::StartSubTurn:
      return Start(false);
    case Step::FacePlayer:
      // The direction found is dropped; with true passed, the call is made for the turning itself.
      return void(player_.searchDirection(true));
    case Step::DecidePlayer:
      return player_.turnDecision();
    case Step::RunCommand:
      return player_.turnAction();
    case Step::PlayerAttack:
      return player_.turnExecuteAttack();
    case Step::EnemiesAnswer:
      return enemies_.TurnPlayerAttackDecision();
    case Step::EnemiesCounter:
      return enemies_.TurnCounterAttack();
    case Step::PlayerMove:
      return player_.turnExecuteMove();
    case Step::Trap:
      return player_.turnExecuteTrap();
    case Step::Event:
      return player_.turnExecuteEvent();
    case Step::EventWait:
      return player_.turnExecuteEventWait();
    case Step::DecideEnemies:
      return void(enemies_.TurnDecision());
    case Step::EnemiesAttack:
      return enemies_.TurnExecuteAttack();
    case Step::EnemiesMove:
      return enemies_.TurnExecuteMove();
    case Step::EndPlayerTurn:
      return player_.turnEnd();
    case Step::EndEnemiesTurn:
      return enemies_.TurnEnd();
  }
}

void TurnSteps::Start(bool isFullTurn) {
  // The player starts before the enemies, in full turns and sub-turns alike.
  player_.turnStart(isFullTurn);
  enemies_.TurnStart(isFullTurn);
}

}  // namespace RogueLib
