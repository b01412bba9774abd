/*
 * Holds the fixed set of enemy slots and answers what the rest of the enemy code asks of it: who
 * is in a slot, which slot is free, how far a cell is from the player and which way leads to a
 * goal. A slot's number is its index, and slot 0 is kept out of use so that 0 can mean nobody.
 * Slots are used again, so a reference kept over time goes through a handle, which also compares
 * the life it was made in. Distances are worked out when first asked for and kept until the player
 * moves or the slots are reset.
 */
#include "dungeon/enemy/EnemyRoster.h"

#include "dungeon/enemy/World.h"
#include "dungeon/paths/AStarPathFinder.h"
#include "dungeon/paths/MapDistanceDistribution.h"

namespace RogueLib {

// Defined here so that the header needs neither the path finder nor the distance maps. For the
// same reason the destructor is written in this file, where the type is complete.
struct EnemyRoster::Ways {
  Algorithm::AStar::PathFinder pathFinder;
  MapDistanceDistribution walking;
  MapDistanceDistribution flying;
};

EnemyRoster::EnemyRoster(int distanceRange)
    : ways_(std::make_unique<Ways>()), distanceRange_(distanceRange) {
  // Find and the cells of the map rely on each number being the index of its slot.
  for (int slot = 0; EnemyClass & enemy : enemyClasses) enemy.enemyNo = slot++;
  ResetSlots();
}

EnemyRoster::~EnemyRoster() = default;

EnemyRoster& EnemyRoster::Current() { return Battle::Current().Roster(); }

// A slot may have been given to another enemy since the handle was made. Its life then differs,
// and the answer is null, as it is when no battle is running.
EnemyClass* EnemyHandle::Get() const {
  EnemyClass* enemy = Battle::HasCurrent() ? run::Roster().Find(enemyNo) : nullptr;
  return enemy && enemy->Handle().life == life ? enemy : nullptr;
}

EnemyClass* EnemyHandle::Alive() const {
  EnemyClass* enemy = Get();
  return enemy && !enemy->IsDead() ? enemy : nullptr;
}

EnemyClass* EnemyRoster::Find(int enemyNo) {
  // Rejects 0 as well as numbers past the end, so the number of an empty cell can be passed in
  // directly.
  return enemyNo >= 1 && enemyNo < std::ssize(enemyClasses) ? &enemyClasses[enemyNo] : nullptr;
}

EnemyClass* EnemyRoster::FindAlive(int enemyNo) {
  EnemyClass* enemy = Find(enemyNo);
  return enemy && !enemy->IsDead() ? enemy : nullptr;
}

std::vector<engine::Ref<EnemyClass>> EnemyRoster::Slots() {
  std::vector<engine::Ref<EnemyClass>> slots;
  for (EnemyClass& enemy : enemyClasses) slots.emplace_back(&enemy);
  return slots;
}

void EnemyRoster::ResetSlots() {
  for (EnemyClass& enemy : enemyClasses) enemy.Reset();
  actionList.clear();
  nextUnusedEnemyNo = 1;
  InvalidateDistances();
}

// Goes round from the slot after the last one given, so a fallen enemy's number is not reused at
// once. After the last usable slot, first is kUsable + 1, which the remainder turns back into 1.
// Returns 0 when all are taken.
int EnemyRoster::UnusedEnemyNo(int exclusionEnemyNo) {
  constexpr int kUsable = CONST::MAX_ENEMY_FLOOR - 1;
  const int first = std::clamp(nextUnusedEnemyNo, 1, kUsable + 1);
  for (int tried = 0; tried < kUsable; ++tried) {
    const int slot = (first - 1 + tried) % kUsable + 1;
    // Dead is enough here. The slot may still hold its last enemy, so callers empty it before they
    // fill it.
    if (slot == exclusionEnemyNo || !enemyClasses[slot].IsDead()) continue;
    nextUnusedEnemyNo = slot + 1;
    return slot;
  }
  return 0;
}

// A death that nobody has booked leaves its number on its cell and in the order of turns.
void EnemyRoster::EmptySlot(EnemyClass& dead) {
  if (dead.excelId != 0) {
    // All three need the position, number and item that Reset wipes, so they must come before it.
    dead.LeaveCell();
    std::erase(actionList, dead.enemyNo);
    dead.GiveUpItem();
  }
  dead.Reset();
}

int EnemyRoster::PlayerDistance(WALKFLY walkflyType, const POINT& cell) {
  // Few enemies ever ask, so the floor is flooded only when one does.
  if (const POINT player = MapManager::PlayerCell(); player != distanceOrigin_) {
    // The player's cell is the sole sign that the maps are out of date. Anything else that changes
    // the distances has to call InvalidateDistances, as ResetSlots does.
    distanceOrigin_ = player;
    ways_->walking.Reset();
    ways_->walking.GenerateInRoomDistanceForWalk(player.x, player.y, distanceRange_);
    ways_->flying.Reset();
    ways_->flying.GenerateInRoomDistanceForFly(player.x, player.y, distanceRange_);
  }
  return (walkflyType == WALKFLY::FLY ? ways_->flying : ways_->walking).GetValue(cell.x, cell.y);
}

EnemyRoster::GridData EnemyRoster::Opened(WALKFLY walkflyType, const POINT& cell, int cost) {
  const MAP::FLOOR& ground = run::Cell(cell);
  return {walkflyType == WALKFLY::FLY ? ground.flyMoveBit : ground.walkMoveBit, cost};
}

bool EnemyRoster::IsOpenTo(WALKFLY walkflyType, const POINT& cell, const MAP::ROOM::DATA* room) {
  // The bounds are tested first, because the cell is looked up straight after.
  return cell.InMapPoint() && world::CanStandOn(walkflyType, run::Cell(cell)) &&
         (!room || room->maskPattern.contains(MAP::ROOM::DATA::KeyOf(cell)));
}

// Tells whether the enemy in the way can be expected to leave. Rocks and those that sleep, wait or
// hide are not, so RouteGrid treats their cells as closed.
bool EnemyRoster::MayMakeWay(int enemyNo) {
  using Mode = ENEMY::ACTION_MODE;
  const EnemyClass* enemy = Find(enemyNo);
  return enemy && enemy->actionMode != Mode::SLEEP && enemy->actionMode != Mode::WAIT &&
         enemy->actionMode != Mode::HIDE && !enemy->IsRock();
}

// Returns the route's cells, or none if no way is found within the limit. Failed searches are
// counted too.
std::vector<POINT> EnemyRoster::Search(const POINT& start, const POINT& goal,
                                       const GridRule& rule) {
  constexpr int kSearchLimit = 100;
  ++searchCount_;
  const auto grid = [&](int x, int y) { return rule({x, y}); };
  std::vector<POINT> cells;
  if (const auto* route = ways_->pathFinder.FindPath(grid, start, goal, true, kSearchLimit)) {
    cells.reserve(route->size());
    for (const auto& node : *route) cells.push_back(node.Cell());
  }
  return cells;
}

}  // namespace RogueLib
