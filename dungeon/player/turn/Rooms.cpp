// Arriving somewhere: rooms and corridors feed the player once on each floor.

#include "dungeon/player/turn/Rooms.h"

#include <algorithm>

#include "dungeon/core/grid/DirectionHelper.h"
#include "dungeon/core/run/CONST.h"
#include "dungeon/player/Tools.h"

namespace RogueLib {
namespace {

constexpr int kSatietyOfMonsterHouse = 30;

// The mask keeps the shift within 32 bits: room 5 gives 1 << 5 = 32, and room 33 shares the bit of
// room 1.
int RoomBit(int roomNo) { return static_cast<int>(1u << (roomNo & 31)); }

// Satiety stops at its maximum: 95 of 100 plus 10 gives 100. Callers still announce the whole
// gain, not the part that fitted.
void Feed(PlayerClass& player, int satiety) {
  AddTo(player.satiety, satiety);
  player.satiety = std::min(player.satiety, player.maxSatiety);
}

}  // namespace

// The position has to be set first, because the room number is read from the cell he then stands
// on.
void player_side::PutPlayerOn(POINT cell) {
  run::Player().position = cell;
  run::Player().inRoomNo = run::Underfoot().roomNo;
  run::Map().UpdatePlayer();
}

bool player_side::EnterRoomOrAisle() {
  const MAP::FLOOR& cell = run::Underfoot();
  if (cell.IsAisle()) {
    run::PlayerSide().CheckNewAisle(run::Player().position.x, run::Player().position.y);
    return false;
  }
  run::PlayerSide().CheckNewRoom(cell.roomNo, cell.isMonsterHouseBit != 0);
  return true;
}

bool player_side::WakeMonsterHouse(bool isAnnounced) {
  if (!run::Underfoot().isMonsterHouseBit) return false;
  if (!isAnnounced) {
    COMMAND::Helper::AddBGM("monsterhouse");
    AtPlayer(Message::MonsterHouse)
        .Event(static_cast<int>(MAP::EVENT::TYPE::SYSTEM_MONSTERHOUSE))
        .Queue();
  }
  const int roomNo = run::Underfoot().roomNo;
  EnemyManager::Instance().RoomWarning(roomNo);
  // Clearing the bit on all cells of the room is what makes it wake only once. Whoever needs to
  // know afterwards that this was a monster house has to keep the result, as BeforeTurnStart does.
  for (const POINT& cell : run::Map().Room(roomNo).position) run::Cell(cell).isMonsterHouseBit = 0;
  return true;
}

bool player_side::RunEventsUnderfoot(int roomNo, bool isPlayerMoved) {
  bool isAnnounced = false;
  if (!run::Map().ExecuteEventCommandForRoom(roomNo, isAnnounced)) {
    run::Map().ExecuteEventCommandForPlayerPosition(isPlayerMoved);
  }
  return isAnnounced;
}

bool PlayerManager::IsOpenedRoom(int room_no) const {
  return room_no != 0 && (playerClass.visitRoomBit & RoomBit(room_no)) != 0;
}

// Feeds the player for a room whose bit is not set yet. The bit is set before the lookup in
// roomDict, so a room without an entry counts as visited but gives nothing.
void PlayerManager::CheckNewRoom(int room_no, bool eventRoomFlag) {
  if (playerClass.visitRoomBit & RoomBit(room_no)) return;
  playerClass.wakeupCall = CONST::WAKEUP_ROOM_IN;
  playerClass.visitRoomBit |= RoomBit(room_no);
  const MapManager& map = run::Map();
  if (!map.roomDict.contains(room_no)) return;

  int size = 0;
  // Starts at the size of the map, so that the first cell replaces it. Doors widen the rectangle
  // but do not count towards the size.
  POINT northWest(MAP::CONST::MAX_WIDTH, MAP::CONST::MAX_HEIGHT);
  POINT southEast;
  for (const POINT& cell : map.Room(room_no).position) {
    if (!map.mapArray[cell].isDoorBit) ++size;
    northWest = {std::min(northWest.x, cell.x), std::min(northWest.y, cell.y)};
    southEast = {std::max(southEast.x, cell.x), std::max(southEast.y, cell.y)};
  }

  const float forSize =
      size > CONST::ROOM_MEDIUM ? CONST::PLUS_TURN_MEDIUM : CONST::PLUS_TURN_SMALL;
  // Summed in 64 bits before Bounded brings it back to an int. With a product of 12.7, a monster
  // house and an adjustment of 5 the gain is 12 + 30 + 5 = 47.
  const int gain =
      Bounded(int64_t{Calculation::Truncate(playerClass.stepRate * forSize)} +
              (eventRoomFlag ? kSatietyOfMonsterHouse : 0) + playerClass.adjust.satiety);
  Feed(playerClass, gain);
  COMMAND::DATA(eventRoomFlag ? Message::NewEventRoom : Message::NewRoom)
      .Item(gain)
      .FromTo(northWest, southEast)
      .Extra(playerClass.position)
      .Queue();
  CollectInvokePskills("on_new_room");
}

void PlayerManager::CheckNewAisle(int pos_x, int pos_y) {
  playerClass.wakeupCall = CONST::WAKEUP_ROOM_OUT;
  const int gain = calcPlusTurnRecursive(pos_x, pos_y);
  if (gain == 0) return;
  Feed(playerClass, gain);
  COMMAND::DATA(Message::NewAisle).Item(gain).Queue();
}

// Counts the connected marked cells with a stack of its own and clears each mark as it counts. A
// corridor of three marked cells gives 3 the first time and 0 after that, and a cell pushed twice
// still counts once.
int PlayerManager::calcPlusTurnRecursive(int pos_x, int pos_y) {
  auto& cells = run::Map().mapArray;
  int count = 0;
  std::vector<POINT> open = {{pos_x, pos_y}};
  while (!open.empty()) {
    const POINT cell = open.back();
    open.pop_back();
    if (!std::exchange(cells[cell].isPlusTurnBit, 0)) continue;
    ++count;
    for (const POINT& step : DirectionHelper::vec4) open.push_back(cell + step);
  }
  return count;
}

}  // namespace RogueLib
