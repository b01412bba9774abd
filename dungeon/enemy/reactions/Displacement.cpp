// An enemy that is moved by other means than its own steps.

#include "dungeon/enemy/World.h"
#include "masterdata/formats/StringManager.h"

namespace RogueLib {

void EnemyClass::LeaveCell() {
  // The cell may already carry somebody else's number, which must not be wiped. SwapEnemyEnemy
  // depends on this.
  if (run::Cell(position).enemyNo == enemyNo) run::Cell(position).enemyNo = 0;
}

// Takes the new cell without freeing the old one, so LeaveCell has to come first, while position
// still names the old cell.
void EnemyClass::StandOn(POINT cell) {
  position = saveNewPosition = cell;
  inRoomNo = run::Cell(cell).roomNo;
  // A cell keeps the number in 8 bits, so an enemy's number must not exceed 255.
  run::Cell(cell).enemyNo = static_cast<uint8_t>(enemyNo);
}

void EnemyClass::MoveTo(POINT to, bool) { run::Map().MoveEnemy(*this, to); }

void EnemyClass::Update() { world::About(*this, COMMAND::ACTION::MOVEENEMY).Queue(); }

void EnemyClass::Teleport(bool showMessage, bool specialCase) {
  const POINT destination = FindTeleportPoint(false, specialCase);
  // The zero point means that no cell was found, and so can never be a destination.
  if (!destination.IsZero()) {
    AfterTeleport(destination);
  } else if (showMessage) {
    world::About(*this, COMMAND::ACTION::MESSAGE, Message::WarpFailed, Params(Name()))
        .Target(0)
        .Queue();
  }
}

// Another room if there is one, else its own; nobody leaves a boss's room or enters one, unless
// `specialCase` leaves no other choice.
POINT EnemyClass::FindTeleportPoint(bool isCheckItem, bool specialCase) const {
  const MapManager& map = run::Map();
  std::vector<POINT> cells;
  const auto gather = [&](auto takesRoom, bool mindsItems, bool mindsBosses) {
    // Each pass adds cells only if the earlier ones found none, which makes the order of the calls
    // below the order of preference.
    if (!cells.empty()) return;
    for (const auto& [roomNo, room] : map.roomDict) {
      if (!takesRoom(roomNo)) continue;
      for (const POINT& cell : room.position) {
        const MAP::FLOOR& ground = map.mapArray[cell];
        // Its own cell is left out, so a warp within the same room still moves it.
        if (!ground.isTeleportBit || cell == position || !map.IsMovableEnemy(*this, cell)) continue;
        if ((mindsItems && ground.itemNo != 0) || (mindsBosses && ground.isBossHouseBit)) continue;
        cells.push_back(cell);
      }
    }
  };
  const bool isWithBoss = map.mapArray[position].isBossHouseBit != 0;
  if (!isWithBoss) gather([this](int roomNo) { return roomNo != inRoomNo; }, isCheckItem, true);
  // Within a boss's room the boss cells are allowed, as an enemy there could not move otherwise.
  gather([this](int roomNo) { return roomNo == inRoomNo; }, isCheckItem, !isWithBoss);
  // The last resort takes any room and overlooks items and bosses, but still asks for a teleport
  // cell the enemy can move to.
  if (specialCase) gather([](int) { return true; }, false, false);
  return cells.empty() ? POINT() : run::Dice().Lots(cells);
}

void EnemyClass::AfterTeleport(POINT warpPosition) {
  // The cell is tested again because a caller may bring one that FindTeleportPoint did not choose.
  if (warpPosition.IsZero() || IsDead() || !run::Map().IsMovableEnemy(*this, warpPosition)) return;
  const POINT from = position;
  LeaveCell();
  StandOn(warpPosition);
  // The old target was chosen from the old place; without this the enemy could set out to walk
  // back.
  targetPosition = warpPosition;
  ClearBind();
  COMMAND::Helper::AddSE("effectTeleport");
  if (world::IsDev()) {
    world::DevLog("Teleport " + from.ToString() + " -> " + position.ToString() + " check:" +
                  std::to_string(enemyNo) + '/' + std::to_string(run::Cell(position).enemyNo));
  }

  // View, name and number are read now and captured by value, since the scene may play this after
  // the enemy has changed or gone.
  const bool landsInView = run::Cell(warpPosition).isViewmapBit != 0;
  COMMAND::Helper::Do([number = enemyNo, name = Name(), from, warpPosition, landsInView] {
    RunPort& scene = run::Scene();
    scene.WarpEnemy(number, from, warpPosition, landsInView);
    scene.MessageWait(landsInView ? 0.8f : 0.4f);
    scene.AddMessage(StringManager::Format(IdOf(Message::EnemyEscaped), {name}));
    return 0.0f;
  });
}

void EnemyClass::SwapPlayer() {
  if (run::InDungeon()) run::PlayerSide().SwapPlayerEnemy(enemyNo);
}

void EnemyClass::SwapEnemyEnemy(int otherNo) {
  EnemyClass* other = run::Roster().FindAlive(otherNo);
  if (!other || other == this || IsDead()) return;
  const POINT here = position;
  const POINT there = other->position;

  // Both cells count as taken until the other one has found its place, which may be a third cell.
  run::Map().MoveEnemy(*other, here);
  // The other one found no new place, so nothing has changed and the swap is dropped.
  if (other->position == there) return;
  // If the other one now stands here, the cell carries its number and LeaveCell leaves it alone.
  // If it went to a third cell, this one's number is cleared.
  LeaveCell();
  StandOn(there);
  run::Map().UpdatePlayer();
  COMMAND::Helper::AddSE("effectTeleport");
  COMMAND::DATA(COMMAND::ACTION::MOVEENEMY)
      .Target(enemyNo)
      .FromToDirection(here, there, saveNewDirection)
      .Queue();
  // A bind holds an enemy to its place, so it ends for both once they have moved.
  bindRateCount = other->bindRateCount = 0;

  // The other one may have stood where there is no walkable floor. This one then warps on, or
  // stays there with a message if no cell is found.
  if (!run::Map().FloorIsWalkable(there)) {
    Say(Message::CannotStandThere);
    Teleport(true, false);
  }
}

void EnemyClass::Split() {
  if (run::InDungeon()) EnemyManager::Instance().Split(enemyNo);
}

}  // namespace RogueLib
