/*
 * Answers GameManager's questions about the floor under way, the bag and the equipped vorns,
 * reading the run's state anew on each call. The room queries go through one walk over the cells,
 * which keeps those that share the player's room number and pass a test; goals and events must
 * also be reachable by a path search that weighs visible dangers. The door queries leave out the
 * cells in two lists that GameManager keeps. The two cost functions at the centre are handed to
 * the path finder and are called back for single steps.
 */
#include <algorithm>

#include "account/MonsterVorn.h"
#include "dungeon/core/items/FloorItem.h"
#include "dungeonscene/bag/ItemMenuManager.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/controller/RunAccess.h"
#include "masterdata/tables/dungeon/Item.h"

namespace {

using RogueLib::POINT;
using RogueLib::MAP::FLOOR;

constexpr int kWholeFloor = 1000;  // a budget of steps
// Replaces a step cost of at most 1 in StepWalkableAvoidTrap. The cell can still be entered, but
// weighs as much as twenty plain steps of cost 1.
constexpr int kDangerCost = 20;

// In a corridor, all corridors count as the room.
template <class Test>
GameManager::Cells CellsInRoom(Test passes) {
  const RogueLib::MapManager& map = run::Map();
  const int room = run::Player().inRoomNo;
  GameManager::Cells cells;
  run::ForEachCell([&](POINT at) {
    // The room number is compared first, so that the test, which may run a whole path search, is
    // spent only on cells of this room. The cells come out in the order in which ForEachCell
    // visits them.
    if (map.mapArray[at].roomNo == room && passes(at, map.mapArray[at])) cells.push_back(at);
  });
  return cells;
}

// Doors are told apart by position. In a room with doors at A and B, a known list of {A} gives
// {B}, and an empty list gives both.
GameManager::Cells DoorsOtherThan(const GameManager::Cells& known) {
  return CellsInRoom([&](POINT at, const FLOOR& cell) {
    return cell.isDoorBit && std::ranges::count(known, at) == 0;
  });
}

bool DoesByItself(const RogueLib::PLAYER::VORN& slot, std::string_view deed) {
  // The slot is tested first because an empty one has no vorn whose AutoType could be read.
  return slot.vorn && std::ranges::count(slot.vorn->AutoType(), deed) > 0;
}

bool AnyVornDoes(std::string_view deed) {
  return std::ranges::any_of(run::Player().equippedVorns,
                             [&](const auto& slot) { return DoesByItself(slot, deed); });
}

// IsStackItem and GetSlotNoChangeStackItem both ask here, so a kind added to this test counts as a
// stack item in the one and is passed over in the other.
bool IsForHome(const Master::Item* row) {
  return run::IsOfKind(row, "stack_item") || run::IsOfKind(row, "scale");
}

}  // namespace

// Hands out the cell by value, so a change to the result doesn't reach the map.
FLOOR GameManager::GetMapData(int x, int y) const { return run::Map().GetMapArray(x, y); }

int GameManager::GetMapDataEnemyNo(int x, int y) const { return run::Map().mapArray(x, y).enemyNo; }

bool GameManager::GetMapDataAttackBitByPlayer() const {
  // directAttackBit is a mask of directions. The player's direction is turned into its single bit,
  // and any overlap means that the attack is open that way.
  return (run::Underfoot().directAttackBit & ToBit(run::Player().direction)) != 0;
}

std::vector<engine::Ref<RogueLib::EnemyClass>> GameManager::GetLiveEnemys() const {
  std::vector<Ref<RogueLib::EnemyClass>> living;
  for (RogueLib::EnemyClass& enemy : run::Roster().enemyClasses) {
    // The roster can still hold enemies with no hit points left, which are skipped here. The
    // references point at the roster's own entries, not at copies.
    if (enemy.hitPoint > 0) living.emplace_back(&enemy);
  }
  return living;
}

GameManager::Cells GameManager::GetInRoomItems() const {
  return CellsInRoom([](POINT, const FLOOR& cell) { return cell.itemNo != 0; });
}

GameManager::Cells GameManager::GetInRoomGoals() const {
  // The command is tested before the path, so only goal cells cost a search. The path itself is
  // dropped: that there is one is enough, even if it has no steps.
  return CellsInRoom([this](POINT at, const FLOOR& cell) {
    return !cell.goalCommand.empty() &&
           GetFindPathAvoidTrap(run::Player().position, at, kWholeFloor);
  });
}

GameManager::Cells GameManager::GetInRoomEvents(const std::string& contain) const {
  return CellsInRoom([&](POINT at, const FLOOR& cell) {
    // The match is on any part of the command's text. An empty `contain` is found in every text,
    // so the first test is what keeps cells without an event out in that case.
    return !cell.eventCommand.empty() && cell.eventCommand.find(contain) != std::string::npos &&
           GetFindPathAvoidTrap(run::Player().position, at, kWholeFloor);
  });
}

GameManager::Cells GameManager::GetInRoomNewDoors() const { return DoorsOtherThan(listGoneDoors); }

GameManager::Cells GameManager::GetInRoomNewDoorsByDoneDoors() const {
  return DoorsOtherThan(listDoneDoors);
}

std::optional<GameManager::Cells> GameManager::GetFindPathAvoidTrap(POINT from, POINT to,
                                                                    int movePoint) const {
  return run::Map().PathFinder.FindPath(from, to, movePoint, StepWalkableAvoidTrap(run::Map()));
}

GameManager::StepCost GameManager::StepWalkableAvoidTrap(RogueLib::MapManager& map) {
  // The function outlives this call and holds a reference to the map, not a copy, so each step is
  // judged by the cell as it is when the path finder asks.
  return [floor = engine::Ref(&map)](POINT from, POINT to) {
    const int cost = floor->StepWalkable()(from, to);
    const FLOOR& cell = floor->mapArray[to];
    // A seen trap with a step cost of 1 becomes 20, and so does a cell with a damage command. A
    // cost above 1 is left alone, and a trap whose isViewTrapBit is not set keeps its plain cost
    // unless the cell also has a damage command.
    return cost <= 1 && (cell.isViewTrapBit || !cell.damageCommand.empty()) ? kDangerCost : cost;
  };
}

GameManager::StepCost GameManager::StepWalkableAuto(RogueLib::MapManager& map,
                                                    RogueLib::EnemyManager& enemymgr) {
  return [floor = engine::Ref(&map), roster = engine::Ref(&enemymgr)](POINT from, POINT to) {
    const RogueLib::EnemyClass* enemy = roster->Find(floor->mapArray[to].enemyNo);
    // Only an enemy with this parameter closes its cell. With no enemy there, or one without the
    // parameter, the ordinary step cost decides.
    const bool isInTheWay = enemy && enemy->IsContainsDriverParam("AUTO_IGNORE");
    return isInTheWay ? RogueLib::PathFinder::kBlocked : floor->StepWalkable()(from, to);
  };
}

// Tells whether the player has no room for this floor item. Money and arrows are measured by the
// size of the pile against the player's own limits, other items by the number of things in the
// bag. An item without a row is not reported as full.
bool GameManager::IsFullItem(int item_no) const {
  const auto row = run::FloorItemRow(item_no);
  if (!row) return false;
  const int count = run::Map().itemDict.at(item_no)->stackCount;
  if (run::IsOfKind(row.get(), "money")) return run::Player().IsOverMaxGold(count);
  if (run::IsOfKind(row.get(), "arrow")) return run::Player().IsOverMaxArrow(count);
  // With 20 items in a bag for 20, an ordinary item gives true, but an "ex_stack_item" gives false
  // however full the bag is.
  return _itemManager->GetItemCount() >= _itemManager->GetItemMaxCount() &&
         !run::IsOfKind(row.get(), "ex_stack_item");
}

bool GameManager::IsStackItem(int item_no) const {
  return IsForHome(run::FloorItemRow(item_no).get());
}

std::string GameManager::GetItemFittingType(int item_no) const {
  const auto row = run::FloorItemRow(item_no);
  return row ? row->FittingType : "";
}

// Takes the first thing in the bag that is neither a stack item, a scale nor a folder. The result
// is its item number, not an index, and -1 if the bag has nothing of the sort.
int GameManager::GetSlotNoChangeStackItem() const {
  for (const auto& item : run::PlayerSide().FindItemInBagAll()) {
    const auto row = item->ExcelData();
    if (!IsForHome(row.get()) && !run::IsOfKind(row.get(), "folder")) return item->itemNo;
  }
  return -1;
}

bool GameManager::IsAutoStackItem() const { return AnyVornDoes("stack_item"); }

bool GameManager::IsAutoUseSkill() const { return AnyVornDoes("use_skill"); }

int GameManager::GetAutoUseSkillVornNo() const {
  const auto& slots = run::Player().equippedVorns;
  // Silence is part of the loop's condition, so a silenced player gets -1 without a slot being
  // looked at.
  for (int index = 0; index < std::ssize(slots) && !run::Player().IsSilence(); ++index) {
    const auto& slot = slots[index];
    if (!DoesByItself(slot, "use_skill") || !slot.skillReady()) continue;
    // The first fitting slot wins. Without arrows, if slot 0 doesn't use its skill by itself, slot
    // 1 is ready but needs an arrow and slot 2 is ready and needs none, the result is 2.
    if (run::Player().IsHaveArrow() || !slot.NeedsArrow()) return index;
  }
  return -1;
}

std::optional<RogueLib::PlayerManager::BagItems> GameManager::GetPlayerItemAll() const {
  RogueLib::PlayerManager::BagItems items = run::PlayerSide().FindItemAll();
  // Having no items is told by nullopt, so a caller that gets a list can count on at least one
  // entry.
  if (items.empty()) return std::nullopt;
  return items;
}
