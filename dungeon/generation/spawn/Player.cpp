/*
 * Settles where the player starts by trying ever looser rules until one yields a cell. The result
 * goes to startPoint, and startPointList shrinks to that one cell.
 */
#include "dungeon/generation/spawn/Player.h"

#include <algorithm>
#include <optional>

#include "dungeon/Run.h"
#include "foundation/Configure.h"

namespace RogueLib::MAP::Spawn {
namespace {

// IsClear says nothing of who stands there, so the enemy is asked for separately.
bool IsFree(const FLOOR& cell) { return cell.IsClear() && cell.enemyNo == 0; }

std::optional<POINT> ForcedStart(const MapManager& map) {
  const POINT forced = map.startForcedPoint;
  if (forced.IsZero()) return std::nullopt;
  if (IsFree(map.mapArray[forced]) && map.FloorIsRoom(forced)) {
    Configure::Log("Dev", "強制スタート地点にプレイヤー設置:" + forced.ToString());
    return forced;
  }
  Configure::Log("Dev", "強制スタート地点の床情報がおかしいので通常STARTに変更");
  return std::nullopt;
}

// Draws from a copy, so the map's list is still whole for a second call. A rejected point is not
// put back, which ends the loop.
std::optional<POINT> StartByLot(const MapManager& map, const std::vector<int>& avoidedRooms) {
  for (std::vector<POINT> candidates = map.startPointList; !candidates.empty();) {
    const POINT start = run::Dice().TakeLot(candidates);
    const FLOOR& cell = map.mapArray[start];
    const bool isAvoided = std::ranges::count(avoidedRooms, cell.roomNo) != 0;
    if (!isAvoided && IsFree(cell) && cell.IsGround()) return start;
  }
  return std::nullopt;
}

// The last resort looks only for ground without an enemy, so the cell may be a door or hold an
// item or a trap.
std::optional<POINT> AnyGround(const MapManager& map) {
  std::vector<POINT> cells;
  ForEachPlayableCell([&](POINT cell) {
    if (map.mapArray[cell].enemyNo == 0 && map.mapArray[cell].IsGround()) cells.push_back(cell);
  });
  if (cells.empty()) return std::nullopt;
  return run::Dice().Lots(cells);
}

}  // namespace

void Player::generate() {
  MapManager& map = run::Map();
  std::optional<POINT> start = ForcedStart(map);
  if (!start) start = StartByLot(map, map.spawnGoalRoom);
  if (!start) start = StartByLot(map, {});
  if (!start) start = AnyGround(map);

  // Without a start this is (0, 0), and startPointList stays as it was.
  map.startPoint = start.value_or(POINT());
  if (start) {
    map.startPointList = {*start};
  } else {
    Configure::LogWarning("Dev", "no player start position");
  }
}

}  // namespace RogueLib::MAP::Spawn
