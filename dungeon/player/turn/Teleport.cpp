// Changes of place other than by a step.

#include "dungeon/player/Tools.h"
#include "dungeon/player/turn/Rooms.h"

namespace RogueLib {
namespace {

// Adds the cells of one room on which a warp may end: ground marked for teleports, with no door,
// enemy, player or goal on it.
void AddLandings(int roomNo, bool withBossCells, std::vector<POINT>& landings) {
  const MapManager& map = run::Map();
  for (const POINT& cell : map.Room(roomNo).position) {
    const MAP::FLOOR& floor = map.mapArray[cell];
    const bool isFree =
        floor.enemyNo == 0 && cell != run::Player().position && floor.goalCommand.empty();
    if (isFree && floor.isTeleportBit && !floor.isDoorBit && floor.IsGround() &&
        (withBossCells || !floor.isBossHouseBit)) {
      landings.push_back(cell);
    }
  }
}

// Nobody warps into the room of a boss, or out of it.
std::vector<POINT> Landings(int ownRoomNo) {
  std::vector<POINT> landings;
  const bool isWithBoss = run::Underfoot().isBossHouseBit && ownRoomNo != 0;
  if (!isWithBoss) {
    for (const auto& [roomNo, room] : run::Map().roomDict) {
      // From a corridor, which has room number 0, each room is a candidate; from a room, all but
      // his own.
      if (ownRoomNo == 0 || roomNo != ownRoomNo) AddLandings(roomNo, false, landings);
    }
  }
  // His own room is the fallback when no other has a free cell, and the only choice when he is
  // with a boss. Then boss cells count as well.
  if (landings.empty() && ownRoomNo != 0) AddLandings(ownRoomNo, isWithBoss, landings);
  return landings;
}

}  // namespace

void PlayerManager::positionTeleport(bool showMessage) {
  StopDashMode();
  playerClass.inRoomNo = run::Underfoot().roomNo;
  playerClass.ClearBind();
  if (const std::vector<POINT> landings = Landings(playerClass.inRoomNo); !landings.empty()) {
    const POINT cell = run::Dice().Lots(landings);
    positionTeleport(cell.x, cell.y, showMessage);
  } else if (showMessage) {
    FromPlayerTo(playerClass.position, ACTION::MESSAGE, Message::WarpFailed,
                 Params(playerClass.name))
        .Queue();
  }
  // Set even when no landing was found, so a failed warp also costs the rest of the turn.
  isPassTillNextTurnFlag = true;
}

// Moves him to the given cell, or near it if an enemy stands there. The early returns leave his
// place, dash and flags as they were.
void PlayerManager::positionTeleport(int targetX, int targetY, bool showMessage) {
  POINT to(targetX, targetY);
  if (!to.InMapArray()) return;
  if (run::Cell(to).enemyNo != 0) {
    to = PathFinder::FindNearest(to, 10, false, run::Map().FloorIsMovableNow(WALKFLY::WALK));
    // A zero point means that the search found no cell.
    if (to.IsZero() || run::Cell(to).enemyNo != 0) return;
  }
  StopDashMode();
  const POINT from = playerClass.position;
  PutPlayerOn(to);
  playerClass.saveNewPosition = to;  // a step that is still to come must not bring him back

  COMMAND::DATA warp = showMessage ? COMMAND::DATA(Message::Warped, Params(playerClass.name))
                                   : COMMAND::DATA(ACTION::NOTIFICATION, Message::Warped);
  warp.FromToDirection(from, to, playerClass.direction).Queue();
  // Books the room he has landed in, so it must follow PutPlayerOn. The monster house bit stays
  // set, and CheckExecuteEvent can still wake the house.
  CheckNewRoom(playerClass.inRoomNo, run::Underfoot().isMonsterHouseBit != 0);
  isOnStartRoomFlag = isPassTillNextTurnFlag = true;
}

void PlayerManager::SwapPlayerEnemy(int enemyNo) {
  EnemyClass* enemy = run::Enemy(enemyNo);
  if (!enemy || enemy->IsDead()) return;
  // A copy, taken before MoveEnemy gives the enemy its new place.
  const POINT cell = enemy->position;
  run::Map().MoveEnemy(*enemy, playerClass.position);
  PutPlayerOn(cell);
  COMMAND::Helper::AddSE("effectTeleport");
  FromPlayerTo(playerClass.saveNewPosition, ACTION::MOVEPLAYER, {})
      .Facing(playerClass.saveNewDirection)
      .Queue();

  playerClass.ClearBind();
  enemy->ClearBind();
  playerClass.saveNewPosition = cell;
  playerClass.isMoved = true;
  // An enemy can stand where the player cannot walk. He then warps on at once, and the arrival
  // below is booked for the cell where he ends up.
  if (!run::Map().FloorIsWalkable(cell)) {
    Say(Message::CannotStandThere);
    positionTeleport(true);
  }
  EnterRoomOrAisle();
}

}  // namespace RogueLib
