// What an enemy sees and what it can reach. Nothing here draws or changes anything.

#include <cstdlib>

#include "dungeon/enemy/World.h"

namespace RogueLib {
namespace {

// Tests the cell as a flier would, whatever the enemy's own walkflyType: ground that stops a
// walker alone does not stop sight or shots.
bool IsOpenAir(const POINT& cell) { return world::CanStandOn(WALKFLY::FLY, run::Cell(cell)); }

// The cell beyond the door in which it stands; none when it stands in none or faces a wall.
const MAP::FLOOR* BeyondDoor(const EnemyClass& enemy) {
  const POINT ahead = enemy.position + enemy.direction;
  // The bounds test must stay ahead of the wall test, since an enemy at the edge of the map can
  // face a cell outside the array.
  const bool isOpen =
      run::Cell(enemy.position).isDoorBit && ahead.InMapArray() && !run::Cell(ahead).IsWall();
  return isOpen ? &run::Cell(ahead) : nullptr;
}

}  // namespace

// "NotEXIT" binds only where the cell has a room number; an enemy in a corridor, where roomNo is
// 0, moves freely.
bool EnemyClass::IsStayingInRoom() const {
  return IsDriverParam("NotEXIT") && run::Cell(position).roomNo != 0;
}

bool EnemyClass::MayEnter(const POINT& cell) const {
  return !run::Cell(cell).isDoorBit || !IsStayingInRoom();
}

bool EnemyClass::IsViewPlayerFront(int range) const {
  const CharacterData& player = PlayerData();
  range = std::min(range, MAP::CONST::MAX_HEIGHT);
  if (!InRectTarget(player, range)) return false;
  // Each line that belongs to the facing is walked outward on its own, so a wall in one does not
  // end the search in the others.
  for (const int row : DirectionHelper::ConvDirectionToIndexStraight(direction)) {
    POINT cell = position;
    for (int step = 0; step < range; ++step) {
      cell = cell + DirectionHelper::vec8[row];
      if (!cell.InMapPoint()) continue;
      if (!IsOpenAir(cell)) break;
      // An enemy bound to its room does not notice a player outside it, even with a clear view
      // through a door.
      if (cell == player.position) return !IsStayingInRoom() || player.inRoomNo == inRoomNo;
    }
  }
  return false;
}

bool EnemyClass::IsSameRoomTarget(const CharacterData& target) const {
  return inRoomNo != 0 && target.inRoomNo == inRoomNo;
}

// The rows form a half-open range clipped to 0..8: -1 and 3 test rows 0, 1 and 2.
bool EnemyClass::IsPlayerNeighbor(int startIdx, int endIdx) const {
  const POINT step = PlayerData().position - position;
  for (int row = std::max(startIdx, 0); row < std::min(endIdx, 8); ++row) {
    if (DirectionHelper::vec8[row] == step) return true;
  }
  return false;
}

bool EnemyClass::IsDoorExitPosition() const {
  const MAP::FLOOR* ahead = BeyondDoor(*this);
  return ahead && ahead->roomNo == 0;
}

bool EnemyClass::IsDoorEnterPosition() const {
  const MAP::FLOOR* ahead = BeyondDoor(*this);
  return ahead && ahead->roomNo != 0;
}

DIRECTION EnemyClass::IsAttackTargetDirection(const CharacterData& target) const {
  const DIRECTION toward = DirectionHelper::CalcAdjoinDirection(position, target.position);
  const bool reaches = toward != DIRECTION::NONE && !IsDriverParam("NotDIRECTION") &&
                       (run::Map().GetMapAttackBit(*this) & ToBit(toward)) != 0;
  return reaches ? toward : DIRECTION::NONE;
}

DIRECTION EnemyClass::IsLineOfFireTarget(const CharacterData& target, int range, bool straight,
                                         bool diagonally, bool through) const {
  // Of the eight lines only the one on which the target stands can reach it.
  const int length = DirectionHelper::CalcRayLine(position, target.position);
  // A length of 0 means no usable line. A range of 0 or less counts as 1, so an adjacent target
  // still qualifies.
  if (length == 0 || length > std::max(range, 1)) return DIRECTION::NONE;
  const bool isDiagonal = position.x != target.position.x && position.y != target.position.y;
  if (isDiagonal ? !diagonally : !straight) return DIRECTION::NONE;

  const DIRECTION toward = DirectionHelper::CalcDirectionLong(position, target.position);
  // Checks the shooter's cell and those between, but not the target's own: from (2,2) to (5,2) it
  // tests x = 2, 3 and 4. The shooter's own enemyNo must not block its shot, hence the test
  // against position.
  for (POINT cell = position; cell != target.position;) {
    if (!IsOpenAir(cell)) return DIRECTION::NONE;
    if (!through && cell != position && run::Cell(cell).enemyNo != 0) return DIRECTION::NONE;
    cell = cell + toward;
    if (!cell.InMapPoint()) return DIRECTION::NONE;
  }
  return toward;
}

// Counts a diagonal step as one, so an offset of (3,-1) gives 3. With wallCheckFlag a diagonal
// neighbour that cannot be struck directly counts as 2, which puts it beyond a range of 1.
int EnemyClass::CalcRangeTarget(const CharacterData& target, bool wallCheckFlag) const {
  const POINT step = target.position - position;
  const int across = std::abs(step.x);
  const int along = std::abs(step.y);
  if (wallCheckFlag && across == 1 && along == 1) {
    return (run::Cell(position).directAttackBit & ToBit(step.ToDir())) != 0 ? 1 : 2;
  }
  return std::max(across, along);
}

bool EnemyClass::InRectTarget(const CharacterData& target, int range) const {
  return target.position.InMapPoint() && CalcRangeTarget(target, false) <= range;
}

}  // namespace RogueLib
