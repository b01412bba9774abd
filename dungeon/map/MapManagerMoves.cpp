// Where characters may step and strike, and the moves that the floor makes for them.

#include <utility>

#include "dungeon/Run.h"
#include "dungeon/core/grid/DirectionHelper.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/DebugBuild.h"

namespace RogueLib {
namespace {

constexpr uint8_t kCrossDirections = ToBit(DIRECTION::NORTH) | ToBit(DIRECTION::SOUTH) |
                                     ToBit(DIRECTION::EAST) | ToBit(DIRECTION::WEST);
constexpr int kSlideReach = 10;

// The strict test is for walkers; IsOpen adds water, which flying and attacks may cross.
bool IsFloor(const MAP::FLOOR& cell) { return cell.floorBit == FLOOR::TYPE::FLOOR; }
bool IsOpen(const MAP::FLOOR& cell) { return IsFloor(cell) || cell.floorBit == FLOOR::TYPE::WATER; }

// Works out one cell's direction bits from its neighbours. A cell that is neither floor nor water
// is left untouched, so stale bits must be cleared by the caller.
void WriteDirections(CellGrid<MAP::FLOOR>& cells, POINT place) {
  MAP::FLOOR& cell = cells[place];
  if (!IsOpen(cell)) return;
  const auto& around = cells;
  uint8_t walk = 0;
  uint8_t fly = 0;
  for (const Step& step : kSteps) {
    // A diagonal needs both cells beside it open, so corners of walls block it: from (4, 4) to (5,
    // 5), (5, 4) and (4, 5) are tested too. Water there does not block a walker.
    const POINT next = place + step.offset;
    // Beside a straight step lie its own two ends.
    if (!IsOpen(around[next]) || !IsOpen(around(next.x, place.y)) ||
        !IsOpen(around(place.x, next.y))) {
      continue;
    }
    fly |= ToBit(step.direction);
    if (IsFloor(around[next])) walk |= ToBit(step.direction);
  }
  // A water cell's walk bits are not written here.
  if (IsFloor(cell)) cell.walkMoveBit = walk;
  cell.flyMoveBit = cell.directAttackBit = cell.rangeAttackBit = fly;
}

// Opens one way only, so callers call it twice with the ends swapped. It adds bits and takes none
// away; walking needs floor at both ends.
void OpenDiagonal(CellGrid<MAP::FLOOR>& cells, POINT from, POINT to) {
  if (!IsOpen(cells[from]) || !IsOpen(cells[to])) return;
  const uint8_t direction = ToBit((to - from).ToDir());
  MAP::FLOOR& cell = cells[from];
  if (IsFloor(cell) && IsFloor(cells[to])) cell.walkMoveBit |= direction;
  cell.flyMoveBit |= direction;
  cell.directAttackBit |= direction;
  cell.rangeAttackBit |= direction;
}

// The driver's directions are a mask: they can take directions away but not add one that the map
// forbids. Without the key, all directions stay.
uint8_t Narrowed(uint8_t directions, const EnemyClass& enemy, std::string_view driverKey) {
  if (!enemy.IsDriverParam(driverKey)) return directions;
  return directions & DirectionHelper::Conv10KeyStringToBit(enemy.driverParams.Plain(driverKey));
}

void QueueEnemyMove(const EnemyClass& enemy, POINT from, POINT to) {
  COMMAND::DATA(COMMAND::ACTION::MOVEENEMY)
      .Target(enemy.enemyNo)
      .FromToDirection(from, to, enemy.direction)
      .Queue();
}

}  // namespace

void MapManager::WriteMoveData(int x, int y) {
  const auto write = [this](POINT cell) { WriteDirections(mapArray, cell); };
  // A zero coordinate asks for the whole map.
  if (x == 0 || y == 0) return ForEachPlayableCell(write);
  if (!inner({x, y})) return;
  MAP::FLOOR& cell = mapArray(x, y);
  // WriteDirections skips a cell that has become solid, which would otherwise keep the bits from
  // when it was open.
  cell.walkMoveBit = cell.flyMoveBit = cell.directAttackBit = cell.rangeAttackBit = 0;
  // The neighbours are rewritten as well, because their steps onto this cell, and diagonals past
  // it, depend on what it is.
  ForEachCell({x - 1, y - 1}, {x + 1, y + 1}, write);
}

// Must come after WriteMoveData, which assigns the bits afresh and would wipe out these changes.
void MapManager::WriteMoveDataEx() {
  const std::span diagonals = std::span(kSteps).last(4);
  ForEachPlayableCell([&](POINT pillar) {
    if (!mapArray[pillar].isObstacles || !mapArray[pillar].IsWall()) return;
    // Lets characters cut round the pillar. For a pillar at (5, 5) and the corner offset (1, 1),
    // the cells (6, 5) and (5, 6) are joined in both directions.
    for (const Step& corner : diagonals) {
      const POINT beside(pillar.x + corner.offset.x, pillar.y);
      const POINT aboveOrBelow(pillar.x, pillar.y + corner.offset.y);
      OpenDiagonal(mapArray, beside, aboveOrBelow);
      OpenDiagonal(mapArray, aboveOrBelow, beside);
    }
  });
  // A second pass, so that protection also removes walking diagonals the first pass has just
  // opened. Flying and attack bits are left alone.
  ForEachPlayableCell([&](POINT cell) {
    if (!mapArray[cell].isSlantProtection) return;
    mapArray[cell].walkMoveBit &= kCrossDirections;
    for (const Step& step : diagonals) {
      // Closes the way in as well: for a cell at (5, 5) and the offset (1, 1), the cell at (4, 4)
      // loses that step.
      mapArray[cell - step.offset].walkMoveBit &= ~ToBit(step.direction);
    }
  });
}

uint8_t MapManager::GetMapMoveBit(POINT p, WALKFLY t) const {
  return t == WALKFLY::FLY ? mapArray[p].flyMoveBit : mapArray[p].walkMoveBit;
}

uint8_t MapManager::GetMapMoveBit(const EnemyClass& e) const {
  return Narrowed(GetMapMoveBit(e.position, e.walkflyType), e, "FIX_DIR_MOVE");
}

// Flyers are judged by the ranged bits, all others by the direct ones.
uint8_t MapManager::GetMapAttackBit(POINT p, WALKFLY t) const {
  return t == WALKFLY::FLY ? mapArray[p].rangeAttackBit : mapArray[p].directAttackBit;
}

uint8_t MapManager::GetMapAttackBit(const EnemyClass& e) const {
  return Narrowed(GetMapAttackBit(e.position, e.walkflyType), e, "FIX_DIR_DATTACK");
}

uint8_t MapManager::GetMapAttackBit(const CharacterData& target, WALKFLY t) const {
  return GetMapAttackBit(target.position, t);
}

POINT MapManager::PlayerCell() {
  return Battle::HasCurrent() ? Battle::Current().PlayerRole().position : POINT();
}

// The returned predicate holds a pointer to this map and must not outlive it. It ignores who
// stands on the cell, unlike FloorIsMovableNow.
PathFinder::Predicate MapManager::FloorIsMovable(WALKFLY flag) const {
  return [this, flag](POINT p) { return GetMapMoveBit(p, flag) != 0; };
}

PathFinder::Predicate MapManager::FloorIsMovableNow(WALKFLY flag) const {
  return [this, flag](POINT p) { return IsMovableEnemy(flag, p.x, p.y); };
}

MapManager::Stepable MapManager::StepFlyable() const {
  return MakeWalkableFunc([this](POINT p) { return FloorIsFlyable(p); }, false);
}

MapManager::Stepable MapManager::StepThrowable() const {
  return MakeWalkableFunc([this](POINT p) { return FloorIsFlyable(p); }, true);
}

MapManager::Stepable MapManager::StepThrowableNow() const {
  return MakeWalkableFunc([this](POINT p) { return FloorIsFlyableNow(p); }, true);
}

// Non-zero bits mean that the cell has some way out, not that a given direction is open.
bool MapManager::IsMovableEnemy(WALKFLY walkFly, int x, int y) const {
  return GetMapMoveBit({x, y}, walkFly) != 0 && IsVacant({x, y});
}

bool MapManager::IsMovableEnemy(const EnemyClass& target, POINT p) const {
  return IsMovableEnemy(target.walkflyType, p.x, p.y);
}

// An enemy's number in the cell takes precedence; the player is considered only in a dungeon
// battle. Returns null when neither is there.
CharacterData* MapManager::GetCharacterAt(POINT p) const {
  if (const int enemyNo = mapArray[p].enemyNo) return run::Roster().Find(enemyNo);
  Battle& battle = Battle::Current();
  return battle.IsDungeon() && onPlayer(p) ? &battle.PlayerRole() : nullptr;
}

void MapManager::MoveEnemy(EnemyClass& e, POINT to) {
  e.movingOnlyFlag = true;
  // Queued before the enemy changes cell, while e.position is still the starting point. If the
  // target then proves unusable, a second move follows from there.
  QueueEnemyMove(e, e.position, to);

  if (GetMapMoveBit(to, e.walkflyType) == 0) {
    const POINT nearest =
        RogueLib::PathFinder::FindNearest(to, kSlideReach, false, FloorIsMovableNow(e.walkflyType));
    const int occupant = mapArray[nearest].enemyNo;
    // The enemy has not left its cell yet, so its own number does not count as an occupant.
    if (nearest.IsZero() || !inner(nearest) || (occupant != 0 && occupant != e.enemyNo)) {
      return e.Teleport(true, false);
    }
    Configure::Log("Dev", to.ToString());
    COMMAND::DATA(COMMAND::ACTION::IDLE).Queue();
    QueueEnemyMove(e, to, nearest);
    to = nearest;
  }

  // The state changes only after the final cell is settled, so the teleport branch above skips
  // this.
  e.LeaveCell();
  e.StandOn(to);
  e.targetPosition = {};
  e.ClearBind();
}

// Adds the attack direction once, and only if the map allows it from nowPoint; the target gets the
// opposite one. From (4, 4) to (5, 4) these are the directions of (1, 0) and (-1, 0).
void MapManager::AddDirection(POINT nowPoint, WALKFLY walkfly, POINT targetPoint,
                              uint8_t& nowDirection, uint8_t& targetDirection) const {
  const uint8_t direction = ToBit((targetPoint - nowPoint).ToDir());
  if ((GetMapAttackBit(nowPoint, walkfly) & direction & ~nowDirection) == 0) return;
  nowDirection |= direction;
  targetDirection |= ToBit((nowPoint - targetPoint).ToDir());
}

// An enemy ahead ends the run one cell short of it. The start is not tested for occupants, and one
// outside the inner map is returned unchanged.
POINT MapManager::calcStraightPosition(POINT position, DIRECTION direction) const {
  while (inner(position)) {
    const MAP::FLOOR& next = mapArray[position + direction];
    if (next.enemyNo != 0 || (next.walkMoveBit & ToBit(direction)) == 0) break;
    position = position + direction;
  }
  return position;
}

POINT MapManager::randPositionInRoomNo(int x, int y) const {
  const std::vector<POINT>& cells = Room(mapArray(x, y).roomNo).position;
  // A room without cells gives back the given position.
  return cells.empty() ? POINT(x, y) : run::Dice().Lots(cells);
}

POINT MapManager::getPlayerTeleportPosition(POINT oldPosition) const {
  const int oldRoomNo = mapArray[oldPosition].roomNo;
  // Draws from a copy, taking each candidate out as it is tried, so the loop ends and
  // teleportPointList stays whole.
  for (std::vector<POINT> candidates = teleportPointList; !candidates.empty();) {
    const POINT candidate = run::Dice().TakeLot(candidates);
    const MAP::FLOOR& cell = mapArray[candidate];
    if (cell.roomNo != oldRoomNo && cell.IsClear() && cell.enemyNo == 0) return candidate;
  }
  if (kDebugBuild) engine::Log::Error("no player teleport position");
  // The fallback is returned without the tests for room and occupant.
  return startPoint;
}

}  // namespace RogueLib
