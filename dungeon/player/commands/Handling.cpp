// Commands that move items between the floor, the bag and its folders.

#include <algorithm>

#include "dungeon/player/Tools.h"
#include "dungeon/player/bag/Items.h"
#include "dungeon/player/commands/Commands.h"
#include "masterdata/tables/dungeon/Item.h"

namespace RogueLib {
namespace {

using BagItems = PlayerManager::BagItems;
using FloorItems = PlayerManager::FloorItems;

// What the stacks at the top of the bag can still take of a kind, without one of them.
int64_t RoomInStacks(const Master::Item& row, int exceptNo) {
  // Stacks inside folders do not count, since only those at the top of the bag can take more here.
  int64_t room = 0;
  for (const PLAYER::BAG& slot : run::Player().bag) {
    if (slot.excelId != row.Id || slot.parentNo != 0 || slot.itemNo == exceptNo) continue;
    // A stack above its limit counts as no room instead of taking room from the others. With a
    // MergeCount of 10, stacks of 7 and 12 give 3 + 0 = 3.
    room += std::max<int64_t>(int64_t{row.MergeCount} - slot.stackCount, 0);
  }
  return room;
}

// Whether all that is found has a place once the other items have left the bag.
bool FitsInExchange(const PlayerManager& m, const FloorItems& found, const BagItems& leaving) {
  if (!MapManager::IsPickupItem(found)) return false;
  // An item that leaves the top of the bag frees its own place. One that leaves a folder does not,
  // so the bag must then hold fewer than 8 items already.
  const bool hasPlace =
      leaving.front()->parentNo == 0 || m.GetItemNum() < PLAYER::CONST::MAX_BAGSIZE;
  // The slots of the leaving group are free by then. With 2 slots free and 3 items leaving, a
  // group of 5 fits and one of 6 does not.
  if (IsGroup(found)) return hasPlace && FreeBagSlots() + std::ssize(leaving) >= std::ssize(found);

  const ItemData& item = *found.front();
  const auto row = item.ExcelData();
  switch (KindOf(*row)) {
    case ItemKind::Gold:
    case ItemKind::Stack:
      return true;
    case ItemKind::Arrows:
      // Arrows must fit as a whole: 95 and 4 more pass, 95 and 5 more are refused.
      return int64_t{m.playerClass.arrow} + item.stackCount <= PLAYER::CONST::MAX_ARROW;
    case ItemKind::Vorn:
    case ItemKind::Other:
      break;
  }
  // Without a place of its own, the item must merge completely into the stacks that stay. A stack
  // count below 1 is taken as one piece.
  return hasPlace || RoomInStacks(*row, leaving.front()->itemNo) >= std::max(item.stackCount, 1);
}

// Answers the number of the item that lay there and has been pushed off the cell, or 0.
int PutDown(PlayerManager& m, const BagItems& items) {
  const POINT cell = m.playerClass.position;
  m.RemoveItemInBag(items);
  if (!IsGroup(items))
    return m.putoffItemToFloor(*items.front(), items.front()->JudgedName(), cell);

  // Read before the release, which may change what the cell lists.
  const uint8_t before = run::Underfoot().itemNo;
  const int pushedOff = run::Map().ReleaseItem(items, cell, true, cell);
  // A folder that is lost pushes nothing off.
  uint8_t& lying = run::Cell(cell).itemNo;
  // The cell has come out bare although the earlier item still exists in itemDict, so its number
  // is written back. Otherwise nothing on the map would point to it.
  if (pushedOff == 0 && lying == 0 && run::Map().itemDict.contains(before)) lying = before;
  return pushedOff;
}

}  // namespace

inline namespace player_side {

bool PickUp(PlayerManager& m, CommandArguments given) {
  const FloorItems items = ItemsUnderfoot(run::Underfoot().itemNo);
  if (items.empty() || !MapManager::IsPickupItem(items)) return false;
  const bool takesVorn = given.first != 0;
  // A vorn goes through pickupItem only if the first argument is not 0. In the other cases
  // TakeFromFloor decides, and its refusal makes the command fail.
  if (takesVorn && KindOf(*items.front()->ExcelData()) == ItemKind::Vorn) {
    m.pickupItem(items.front()->itemNo, *items.front(), true);
  } else if (!TakeFromFloor(items, true)) {
    return false;
  }
  RefreshItemBonuses();
  return true;
}

// A goal takes no turn, since the player may still decline it. A bare cell does.
bool ActUnderfoot(PlayerManager& m, CommandArguments) {
  // The order matters: an item comes before a trap, and the goal is tried only when neither check
  // has answered true. The goal's answer is turned round, so a goal that was found yields false.
  return m.CheckUnderfootForItem() || m.CheckUnderfootForTrap() ||
         !run::Map().ExecuteGoalCommandForPlayerPosition(true);
}

bool SwapWithFloor(PlayerManager& m, CommandArguments given) {
  const BagItems items = m.FindItemInBag(given.first);
  if (items.empty()) return false;
  // Items that IsPutOnItem refuses stay where they are, but the command still answers true.
  if (m.IsPutOnItem(items)) {
    const FloorItems found = ItemsUnderfoot(run::Underfoot().itemNo);
    // Both room checks come before PutDown, because that takes the items out of the bag at once
    // and nothing here would put them back.
    if (!found.empty() && !FitsInExchange(m, found, items)) {
      AtPlayer(Message::NoRoomInBag, Params(found.front()->JudgedName()))
          .Item(found.front()->itemNo)
          .Queue();
      return false;
    }
    if (!FloorHasRoomFor(items)) return false;
    const int pushedOff = PutDown(m, items);
    // What comes into the bag is the item that was pushed off the cell. The number 0 means that
    // nothing was.
    if (const FloorItems taken = run::Map().FindItem(pushedOff); pushedOff != 0 && !taken.empty()) {
      TakeFromFloor(taken, false);
    }
  }
  RefreshItemBonuses();
  return true;
}

bool PickUpIntoFolder(PlayerManager& m, CommandArguments given) {
  const PlayerManager::BagItem folder = m.FindItemInBagFolder(given.first);
  const FloorItems items = ItemsUnderfoot(run::Underfoot().itemNo);
  // The folder itself must lie at the top of the bag.
  if (!folder || folder->parentNo != 0) return false;
  if (items.size() != 1 || !MapManager::IsPickupItem(items)) return false;

  const auto& item = items.front();
  const POINT cell = m.playerClass.position;
  // Noted before the move, which may lower the item's stack count, so that the two can be compared
  // afterwards.
  const int count = std::max(item->stackCount, 1);
  run::Map().RemoveItem(items);
  run::Map().RemoveItemMap(cell);
  const bool isAllIn = m.AddItemAndIntoFolder(items, *folder);
  // What did not fit goes back to the cell it came from.
  if (!isAllIn) run::Map().dropItem(cell.x, cell.y, item);
  // The message also covers a part of a stack: of 5 pieces with 2 left over, 3 went in. With all 5
  // left over nothing is said.
  if (isAllIn || std::max(item->stackCount, 1) < count) {
    AtPlayer(Message::PutIntoFolder, Params(folder->JudgedName(), item->JudgedName()))
        .Item(item->itemNo)
        .Queue();
  }
  RefreshItemBonuses();
  return true;
}

bool MoveIntoFolder(PlayerManager& m, CommandArguments given) {
  // Only the first number is checked here. The second goes to IntoItem as given.
  if (!m.BagSlot(given.first)) return false;
  m.IntoItem(given.first, given.second, true);
  RefreshItemBonuses();
  return true;
}

}  // namespace player_side

// Asks the same about the bag as SwapWithFloor does, but moves nothing and tells the player
// nothing. Room on the floor is not part of the answer.
bool PlayerManager::CanPutDown(int itemNo) const {
  const BagItems items = FindItemInBag(itemNo);
  if (items.empty() || !IsPutOnItem(items)) return false;
  const FloorItems found = ItemsUnderfoot(run::Underfoot().itemNo);
  return found.empty() || FitsInExchange(*this, found, items);
}

}  // namespace RogueLib
