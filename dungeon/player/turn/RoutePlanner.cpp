/*
 * Turns the map into a grid of walkable directions and costs, and lets an A* search find the way
 * over it. Both public searches rewrite the one shared grid before they search, and differ in the
 * area they cover and in which enemies block.
 */
#include "dungeon/player/turn/RoutePlanner.h"

#include "dungeon/player/Tools.h"

namespace RogueLib {
namespace {

// Against 1 for a plain cell, a detour of ten more cells is cheaper than one seen trap.
constexpr int kCostOfDanger = 20;
constexpr int kSearchLimit = 1000;

// A way around one that lies in wait would give it away.
bool IsInPlainSight(int enemyNo) {
  const EnemyClass* enemy = run::Enemy(enemyNo);
  return enemy && !enemy->IsHiddenAsGold() && enemy->actionMode != ENEMY::ACTION_MODE::HIDE;
}

bool IsRockNumber(int enemyNo) {
  const EnemyClass* enemy = run::Enemy(enemyNo);
  return enemy && enemy->IsRock();
}

}  // namespace

std::vector<POINT> RoutePlanner::Near(const POINT& from, const POINT& to) {
  const POINT reach(MAP::CONST::MAP_VIEW_DX, MAP::CONST::MAP_VIEW_DY);
  WriteGrid(from - reach, from + reach, IsInPlainSight);
  if (std::vector<POINT> route = Search(from, to); !route.empty()) return route;
  // With no way around, the window is written again with nobody blocking, so this route may lead
  // through enemies.
  WriteGrid(from - reach, from + reach, [](int) { return false; });
  return Search(from, to);
}

std::vector<POINT> RoutePlanner::Far(const POINT& from, const POINT& to) {
  WriteGrid({0, 0}, {MAP::CONST::MAX_WIDTH - 1, MAP::CONST::MAX_HEIGHT - 1}, IsRockNumber);
  return Search(from, to);
}

// A route may end on an enemy that blocks, but not pass it.
void RoutePlanner::WriteGrid(const POINT& northWest, const POINT& southEast, Blocks blocks) {
  const MapManager& map = run::Map();
  // Wipes what the last search left. Cells outside the window, and those that are not floor, stay
  // empty.
  gridData.Fill({});
  ForEachCell(northWest, southEast, [&](const POINT& cell) {
    const MAP::FLOOR& floor = map.mapArray[cell];
    if (floor.floorBit != FLOOR::TYPE::FLOOR) return;
    if (floor.enemyNo != 0 && blocks(floor.enemyNo)) {
      gridData[cell] = {0, kCostOfDanger};
      return;
    }
    const bool isDanger =
        (floor.trapExcelId != 0 && floor.isViewTrapBit) || !floor.damageCommand.empty();
    gridData[cell] = {floor.walkMoveBit, isDanger ? kCostOfDanger : 1};
  });
}

std::vector<POINT> RoutePlanner::Search(const POINT& from, const POINT& to) {
  const auto* nodes =
      RoutePath.FindPathForStraightlineDistance(gridData, from, to, false, kSearchLimit);
  std::vector<POINT> route;
  // Node 0 is the start, so four nodes give three cells. A null result gives an empty route.
  for (size_t i = 1; nodes && i < nodes->size(); ++i) route.push_back((*nodes)[i].Cell());
  return route;
}

}  // namespace RogueLib
