// Whom the player faces, and whom he can strike.

#include "dungeon/core/grid/DirectionHelper.h"
#include "dungeon/player/Tools.h"

namespace RogueLib {
namespace {

// Who stands in this direction within reach of a blow; 0 for nobody.
int EnemyInReach(DIRECTION direction) {
  // The bit of the player's own cell decides first; the neighbour is not looked at when a blow
  // cannot go that way.
  if (!(run::Underfoot().directAttackBit & ToBit(direction))) return 0;
  return run::Cell(run::Player().position + direction).enemyNo;
}

bool IsTarget(int enemyNo) {
  return enemyNo != 0 && EnemyManager::Instance().IsAutoTargetReady(enemyNo);
}

// Finds the direction by looking for this very number around the player, so an enemy that has
// stepped away gives NONE.
DIRECTION TowardNeighbour(int enemyNo) {
  if (!IsTarget(enemyNo)) return DIRECTION::NONE;
  for (const DIRECTION direction : DirectionHelper::dir8) {
    if (EnemyInReach(direction) == enemyNo) return direction;
  }
  return DIRECTION::NONE;
}

}  // namespace

// The order is the preference: the enemy he struck last, then whoever shot him, then whoever hit
// him, then anyone in reach. Only the shooter may be farther off than one cell.
DIRECTION PlayerManager::getSearchDirection() {
  PlayerClass& player = playerClass;
  if (const DIRECTION last = TowardNeighbour(player.lastTargetEnemyNo); last != DIRECTION::NONE) {
    return last;
  }
  // Taking the number also clears it, so a shot is answered once, even if the shooter is dead by
  // now. It is kept while the last target is still in reach.
  if (const int shooterNo = std::exchange(player.playerDamagedRangeEnemyNo, 0)) {
    player.playerDamagedRange = 0;
    if (const EnemyClass* shooter = run::Roster().FindAlive(shooterNo)) {
      return DirectionHelper::CalcDirectionLong(player.position, shooter->position);
    }
  }
  if (const DIRECTION hit = TowardNeighbour(player.playerDamagedEnemyNo); hit != DIRECTION::NONE) {
    return hit;
  }
  const int facing = DirectionHelper::ConvDirectionToIndex(player.direction);
  for (const DIRECTION direction : DirectionHelper::nearSearch8[facing]) {
    if (IsTarget(EnemyInReach(direction))) return direction;
  }
  return DIRECTION::NONE;
}

// A locked direction is returned as it is, with or without an enemy there. Without autoFlag the
// player does not turn, but the search still uses up the shooter.
DIRECTION PlayerManager::searchDirection(bool autoFlag) {
  if (playerClass.isLockDirectionFlag) return playerClass.direction;
  const DIRECTION found = getSearchDirection();
  if (found != DIRECTION::NONE && autoFlag) {
    playerClass.direction = found;
    AtPlayer(ACTION::SYSTEM, Message::PlayerTurned).Queue();
  }
  return found;
}

DIRECTION PlayerManager::setPlayerDirection(DIRECTION direction, bool turnFlag) {
  return playerClass.direction = turnFlag ? DirectionHelper::InvertDirection(direction) : direction;
}

DIRECTION PlayerManager::IsReadyAttackForEnemy(int dx, int dy) const {
  const DIRECTION direction = DirectionHelper::CalcAdjoinDirection(dx, dy);
  return EnemyInReach(direction) != 0 ? direction : DIRECTION::NONE;
}

bool PlayerManager::IsEnemyAttackPosition() const {
  return run::Cell(playerClass.position + playerClass.direction).enemyNo != 0;
}

}  // namespace RogueLib
