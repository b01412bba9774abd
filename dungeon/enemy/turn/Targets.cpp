// The ways in which an enemy chooses the cell that it heads for.

#include <algorithm>
#include <climits>
#include <cstdlib>

#include "dungeon/enemy/World.h"

namespace RogueLib {
namespace {

constexpr int kFrontCount = 5;  // ahead, its two diagonals, the two sides
constexpr int kPatience = 5;    // blocked steps before a wanderer turns round

// Keeps the order of the directions given, so the same draw picks the same direction.
std::vector<DIRECTION> OpenDirections(const EnemyClass& enemy, std::span<const DIRECTION> among) {
  const uint8_t exits = run::Map().GetMapMoveBit(enemy);
  std::vector<DIRECTION> open;
  for (const DIRECTION direction : among) {
    if (exits & ToBit(direction)) open.push_back(direction);
  }
  return open;
}

std::vector<DIRECTION> OpenFront(const EnemyClass& enemy) {
  const int row = DirectionHelper::ConvDirectionToIndex(enemy.direction);
  return OpenDirections(enemy, std::span(DirectionHelper::front6dir8[row]).first(kFrontCount));
}

// Cells of the room and of the ring around it, in the room's order.
template <class Test>
std::vector<POINT> CellsOfRoom(int roomNo, Test passes) {
  const MapManager& map = run::Map();
  std::vector<POINT> cells;
  for (const auto& [key, corner] : map.Room(roomNo).maskPattern) {
    const POINT cell = MAP::ROOM::DATA::CellOf(key);
    if (passes(cell, map.mapArray[cell])) cells.push_back(cell);
  }
  return cells;
}

std::vector<POINT> DoorsOfRoom(int roomNo) {
  return CellsOfRoom(roomNo, [](POINT, const MAP::FLOOR& cell) { return cell.isDoorBit != 0; });
}

// With no cells the old target stays and no draw is spent.
bool DrawTarget(EnemyClass& enemy, const std::vector<POINT>& cells) {
  if (!cells.empty()) enemy.targetPosition = run::Dice().Lots(cells);
  return !cells.empty();
}

bool FollowCorridor(EnemyClass& enemy, DIRECTION direction) {
  const std::vector<POINT> walk = PathFinder::FindOneWay2(enemy.position, direction);
  // Heads for the far end of the walk, not its first cell, so the target lasts for the whole
  // stretch.
  if (!walk.empty()) enemy.targetPosition = walk.back();
  return !walk.empty();
}

}  // namespace

// Neighbours it could step onto now: open in its movement bits, accepted by the map, and no door
// if it is bound to its room.
std::vector<POINT> EnemyClass::FreeNeighbours() const {
  std::vector<POINT> cells;
  for (const DIRECTION open : OpenDirections(*this, DirectionHelper::dir8)) {
    const POINT cell = position + open;
    if (run::Map().IsMovableEnemy(*this, cell) && MayEnter(cell)) cells.push_back(cell);
  }
  return cells;
}

bool EnemyClass::SetTargetToExitPathway() {
  if (!run::Cell(position).IsAisle()) return false;
  // Straight on comes first and costs no draw. After that the open front directions are tried in
  // random order; TakeLot removes each one, which ends the loop.
  if (FollowCorridor(*this, direction)) return true;
  for (std::vector<DIRECTION> left = OpenFront(*this); !left.empty();) {
    if (FollowCorridor(*this, run::Dice().TakeLot(left))) return true;
  }
  return false;
}

bool EnemyClass::SetTargetToInRoom() {
  if (inRoomNo == 0) return false;
  const bool stays = IsStayingInRoom();  // the ring has the corridor behind each door
  return DrawTarget(*this, CellsOfRoom(inRoomNo, [&](POINT, const MAP::FLOOR& cell) {
    return world::CanStandOn(walkflyType, cell) && !(stays && cell.IsAisle());
  }));
}

// Fails only when an enemy kept in its room finds no cell there: with the player elsewhere it
// wanders in the room instead of going after him.
bool EnemyClass::SetTargetToPlayer() {
  const CharacterData& player = PlayerData();
  if (inRoomNo != 0 && inRoomNo != player.inRoomNo && IsDriverParam("NotEXIT")) {
    return SetTargetToInRoom();
  }
  targetPosition = player.position;
  return true;
}

bool EnemyClass::SetTargetToFarthestDoor(std::vector<POINT> doors) {
  // The farthest door comes first, and doors equally far keep the room's order. The first that a
  // route reaches is taken; its route is stored with it, so that TowardTarget need not search
  // again.
  std::ranges::stable_sort(doors, std::greater(),
                           [this](POINT door) { return world::SquaredDistance(door, position); });
  for (const POINT& door : doors) {
    StoreRoute(run::Roster().GeneratePathForFeel(walkflyType, position, door));
    // A door on its own cell or without a way to it gives no step to take.
    if (routePath.size() < 2) continue;
    targetPosition = door;
    return true;
  }
  return false;
}

bool EnemyClass::SetTargetToDoor() {
  if (inRoomNo == 0 || IsStayingInRoom()) return false;
  std::vector<POINT> doors = DoorsOfRoom(inRoomNo);
  // Standing in a door, it must not choose that same door again.
  std::erase(doors, position);
  if (!doors.empty()) return SetTargetToFarthestDoor(std::move(doors));

  // Its own door was the only one: it goes on into the room ahead, if there is one.
  const POINT ahead = position + direction;
  if (run::Cell(ahead).roomNo == 0) return false;
  targetPosition = run::Map().randPositionInRoomNo(ahead.x, ahead.y);
  return true;
}

bool EnemyClass::SetTargetToFeel() {
  // Flight to a door makes sense only from a room shared with the player, and not for an enemy
  // that may not leave it.
  return run::Map().IsInRoom(position) != 0 && IsSameRoomTarget(PlayerData()) &&
         !IsDriverParam("NotEXIT") && SetTargetToFarthestDoor(DoorsOfRoom(inRoomNo));
}

// From a door of the player's room, down the corridor behind it.
bool EnemyClass::SetTargetOutOfPlayersRoom() {
  const MAP::FLOOR& here = run::Cell(position);
  if (!here.isDoorBit || here.roomNo != PlayerData().inRoomNo || IsDriverParam("NotEXIT")) {
    return false;
  }
  DIRECTION outward = DIRECTION::NONE;
  for (const DIRECTION open : OpenDirections(*this, DirectionHelper::dir8)) {
    if (run::Cell(position + open).roomNo == 0) outward = open;
  }
  if (outward == DIRECTION::NONE) return false;
  // SetTargetToExitPathway follows the present facing, so the enemy is turned outward for the call
  // and then turned back.
  const DIRECTION facing = std::exchange(direction, outward);
  SetTargetToExitPathway();
  direction = facing;
  return true;
}

bool EnemyClass::SetTargetToLeavePlayer() {
  EnemyRoster& roster = run::Roster();
  const POINT player = PlayerData().position;
  const auto remoteness = [&](const POINT& cell) {
    // Pairs compare by walking distance first, and the straight distance only breaks ties: (4,13)
    // is more remote than (4,9), but (5,1) beats both.
    return std::pair(roster.PlayerDistance(walkflyType, cell),
                     world::SquaredDistance(cell, player));
  };
  if (remoteness(position).first == 0) return SetTargetToRandom5();
  if (SetTargetOutOfPlayersRoom()) return true;

  POINT best = position;
  for (const POINT& cell : FreeNeighbours()) {
    // Strictly more remote: a neighbour that is merely as good does not count as a way out.
    if (remoteness(cell) > remoteness(best)) best = cell;
  }
  if (best == position) best = FindTargetToNoHitTurn3();
  if (best.IsZero()) return SetTargetToRandom5();
  targetPosition = best;
  return true;
}

// Asks whether a neighbour lies farther from the player by walking distance. It sets no target and
// draws nothing, and a distance of 0 counts as yes.
bool EnemyClass::IsTargetToLeavePlayer() const {
  EnemyRoster& roster = run::Roster();
  const int here = roster.PlayerDistance(walkflyType, position);
  return here == 0 || std::ranges::any_of(FreeNeighbours(), [&](const POINT& cell) {
           return roster.PlayerDistance(walkflyType, cell) > here;
         });
}

// Cornered: a cell nearby that is out of the player's reach.
POINT EnemyClass::FindTargetToNoHitTurn3() const {
  if (decision.distanceToPlayer != 1) return {};
  const POINT player = PlayerData().position;
  std::vector<POINT> best;
  int bestToPlayer = 0;
  int bestToSelf = INT_MAX;
  ForEachCell(position - POINT(3, 3), position + POINT(3, 3), [&](POINT cell) {
    const MAP::FLOOR& ground = run::Cell(cell);
    // Reach means the player's cell and the eight around it.
    const bool isInReach = std::abs(cell.x - player.x) < 2 && std::abs(cell.y - player.y) < 2;
    if (cell == position || isInReach || ground.roomNo != inRoomNo || !MayEnter(cell)) return;
    if (ground.IsSolid() || (ground.IsWater() && walkflyType != WALKFLY::FLY)) return;

    const int toPlayer = world::SquaredDistance(cell, player);
    const int toSelf = world::SquaredDistance(cell, position);
    // A later cell must be no nearer to the player and no farther from the enemy than the best so
    // far, so the order of the scan matters. After (9,2), for player and self, (16,5) is refused
    // but (16,2) replaces it.
    if (toPlayer < bestToPlayer || toSelf > bestToSelf) return;
    if (toPlayer != bestToPlayer || toSelf != bestToSelf) best.clear();
    best.push_back(cell);
    bestToPlayer = toPlayer;
    bestToSelf = toSelf;
  });
  return best.empty() ? POINT() : run::Dice().Lots(best);
}

bool EnemyClass::SetTargetToRandom5() {
  const CharacterData& player = PlayerData();
  // On its way somewhere with the player out of view, it makes for him instead, unless he is
  // invisible.
  if (targetPosition != position && !IsViewPlayer && !player.IsInvisible()) {
    return SetTargetToPlayer();
  }
  std::vector<POINT> cells;
  for (const DIRECTION open : OpenFront(*this)) {
    const POINT cell = position + open;
    if (run::Cell(cell).enemyNo == 0 && cell != player.position && MayEnter(cell)) {
      cells.push_back(cell);
    }
  }
  if (DrawTarget(*this, cells)) return true;
  // The first four failures return false, which lets Anywhere try SetTargetToRandom; the fifth
  // turns the enemy round. TowardTarget counts its blocked steps in the same moveStopCounter, so
  // the limit can come sooner.
  if (++moveStopCounter < kPatience) return false;
  targetPosition = position;
  PlanFacing(DirectionHelper::InvertDirection(direction));
  return true;
}

bool EnemyClass::SetTargetToRandom() { return DrawTarget(*this, FreeNeighbours()); }

bool EnemyClass::SetTargetToPosition(const POINT& next) {
  if (!world::CanStandOn(walkflyType, run::Cell(next))) return false;
  targetPosition = next;
  return true;
}

POINT EnemyClass::FindTargetNearFloorGoldPoint() {
  const MapManager& map = run::Map();
  std::vector<POINT> shortest;
  ForEachPlayableCell([&](POINT cell) {
    const MAP::FLOOR& ground = map.mapArray[cell];
    // The cheap tests on the cell come first, since a path search for every cell would be costly.
    if (ground.itemNo == 0 || ground.roomNo != inRoomNo) return;
    if (!map.IsCheckCleanGold(cell) || !MayEnter(cell)) return;
    std::vector<POINT> route = run::Roster().GeneratePath(walkflyType, position, cell, true);
    if (route.size() < 2 || map.mapArray[route[1]].enemyNo != 0) return;
    // Only a strictly shorter route replaces the best, so among equals the first one found stays.
    if (shortest.empty() || route.size() < shortest.size()) shortest = std::move(route);
  });
  if (shortest.empty()) return {};
  // Stores the route but leaves targetPosition alone; the route is reused only if the caller makes
  // the returned cell the target.
  StoreRoute(std::move(shortest));
  return routePath.back();
}

}  // namespace RogueLib
