// Items that enter the bag, the purse or the quiver. None of these identifies an item.

#include <algorithm>

#include "dungeon/combat/Notices.h"
#include "dungeon/player/Tools.h"
#include "dungeon/player/bag/Items.h"
#include "dungeon/specials/Special.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/ExcelDataManager.h"

namespace RogueLib {
namespace {

// stealItemFromEnemy falls back on this row when the floor lists no available items.
constexpr int kLootWithoutFloorItems = 24;  // a row of the items

void AnnounceGain(const std::string& name, int itemNo) {
  COMMAND::Helper::AddSE("getItem");
  AtPlayer(Message::ItemPickedUp, Params(name)).Item(itemNo).Queue();
}

void AnnouncePickUp(PLAYER::BAG& slot) { AnnounceGain(slot.JudgedName(), slot.itemNo); }

// The flag sits on the item itself, so one that already carries it adds no second notice. The item
// must have a master row, since its ItemCode is read without a check.
void NoteFirstFind(ItemData& item, int count) {
  if (item.IsGetNotification()) return;
  item.SetIsGetNotification(true);
  COMMAND::DATA(ACTION::NOTIFICATION, Message::ItemObtained, {},
                JsonText().Add("itemCode", item.ExcelData()->ItemCode).Add("itemCount", count))
      .Queue();
}

void AnnounceLoot(PLAYER::BAG& slot) {
  AtPlayer(Message::ItemFell, Params(slot.JudgedName())).Queue();
  COMMAND::Helper::AddSE("getItem");
  AtPlayer(Message::ItemStowed, Params(slot.JudgedName())).Queue();
  NoteFirstFind(slot, 1);
}

// None for the number -1.
PLAYER::BAG* Store(const ItemData& item, int itemNo, int parentNo) {
  // Numbers count from 1, so number 1 is bag[0]. A missing slot is passed on as a null result,
  // which callers use to keep the item elsewhere.
  if (itemNo < 1) return nullptr;
  PLAYER::BAG& slot = run::Player().bag[itemNo - 1];
  // Only the ItemData part is copied in, so the reset is what clears the rest of the slot's former
  // contents. The numbers are set after the copy, so that the bag's own stand whatever the item
  // brought from the floor.
  slot.Reset();
  slot.ItemData::Copy(item);
  slot.itemNo = itemNo;
  slot.parentNo = parentNo;
  slot.GenerateSortValue();
  return &slot;
}

// Moves as much of `count` as fits onto the stack in this slot, and answers how much that was.
int FillStack(PLAYER::BAG& slot, const Master::Item& row, int& count) {
  if (slot.itemNo == 0 || slot.excelId != row.Id || row.IsFolder()) return 0;
  // With a MergeCount of 10, a stack of 7 and a count of 5, 3 move: the stack becomes 10 and 2 are
  // left in `count`. A stack at or over its limit gives 0, never a negative move. `count` must not
  // be negative, or the clamp has no valid range.
  const int moved = std::clamp(Bounded(int64_t{row.MergeCount} - slot.stackCount), 0, count);
  slot.stackCount += moved;
  count -= moved;
  return moved;
}

// Into stacks at any level; the last one that took some, if any did.
PLAYER::BAG* Merge(ItemData& item, const Master::Item& row) {
  PLAYER::BAG* last = nullptr;
  for (PLAYER::BAG& slot : run::Player().bag) {
    // FillStack lowers the item's own stackCount, which callers read afterwards: above 0 means the
    // rest still needs a slot. Once it is 0, later slots take nothing and `last` stays put.
    if (FillStack(slot, row, item.stackCount) > 0) last = &slot;
  }
  return last;
}

// What is refused here is passed over by TakeIn: it gets no slot and is not listed in `left`
// either.
bool TakesSlot(const Master::Item* row) {
  return row && KindOf(*row) != ItemKind::Gold && !row->IsInExItem;
}

// `left` holds the items that found no slot, with whatever count merging did not use up. `tookAny`
// is also set when an item was only merged into a stack.
struct Intake {
  PlayerManager::FloorItems left;
  bool tookAny = false;
};

// `announce` is called once, for the first slot that got something.
Intake TakeIn(PlayerManager& m, const PlayerManager::FloorItems& items,
              void (*announce)(PLAYER::BAG&)) {
  Intake intake;
  const auto note = [&](PLAYER::BAG* slot) {
    // The slot is tested first, so a null one does not use up the single announcement.
    if (slot && !std::exchange(intake.tookAny, true)) announce(*slot);
  };

  // The folder has to be stored before its contents, because they take its new bag number as their
  // parentNo. If it gets no slot, the whole list goes back with nothing changed.
  const auto first = MapManager::ItemFirst(items);
  PLAYER::BAG* folder = nullptr;
  if (first && IsFolder(*first)) {
    folder = Store(*first, m.FindNewItemNoForBag(), 0);
    if (!folder) return {items};
    note(folder);
  }

  for (const auto& item : items) {
    const auto row = item->ExcelData();
    // The folder has been stored above. When there is none, the first item is treated like the
    // others.
    if ((folder && item == first) || !TakesSlot(row.get())) continue;
    // A count below 1 stands for one piece. Left at 0, the item would look fully merged below and
    // would get no slot.
    item->stackCount = std::max(item->stackCount, 1);
    // Contents of a folder are not merged into other stacks; they keep their own slots beneath it.
    PLAYER::BAG* slot = folder ? nullptr : Merge(*item, *row);
    if (item->stackCount > 0) {
      PLAYER::BAG* own = folder ? Store(*item, m.FindNewItemNoForFolderBag(), folder->itemNo)
                                : Store(*item, m.FindNewItemNoForBag(), 0);
      // A new slot is preferred for the announcement. Without one, `slot` still points at the
      // stack that took a part: of 5 pieces with 3 merged, the item goes to `left` with 2, yet
      // something counts as taken.
      if (own) slot = own;
      if (!own) intake.left.push_back(item);
    }
    note(slot);
  }
  return intake;
}

void TakeOffFloor(int itemNo, bool mapUpdate) {
  // With mapUpdate, a negative number leaves both the dictionary and the cell alone. Without it,
  // only the dictionary entry goes and the cell underfoot keeps its number.
  if (mapUpdate && itemNo < 0) return;
  run::Map().itemDict.erase(itemNo);
  if (mapUpdate) run::Underfoot().itemNo = 0;
}

// The getGold percentage is added first, then the souls' powers are summed into one factor instead
// of multiplying each other. If the first step gives 120, powers of 50 and 25 make the factor
// 1.75, and with a goldRate of 1 the result is 210. The fraction is cut only at the end.
int WithGoldBonuses(PlayerManager& m, int amount) {
  const PlayerClass& player = m.playerClass;
  if (player.adjust.getGold > 0) {
    AddTo(amount, Calculation::CalcPercent(amount, player.adjust.getGold));
    // This loop only announces the vorns concerned; the amount has already been raised from
    // adjust.getGold.
    for (const PLAYER::VORN& slot : player.equippedVorns) {
      if (slot.PassiveType() == "STATUS" && slot.PassiveParam() == "UPGOLD") AnnounceSoul(slot);
    }
  }
  float factor = 1;
  for (const auto& soul : m.CollectPassiveSkills("on_pick_gold", PlayerManager::kAllVorns)) {
    factor += static_cast<float>(soul.Special->pow) / 100.0f;
    AnnounceSoul(soul);
  }
  return Calculation::Truncate(factor * (static_cast<float>(amount) * player.goldRate));
}

// The number may be -1 when the bag is full, so callers must check it or leave that to
// addInventory, which refuses it.
PLAYER::BAG NewBagItem(const Master::Item& row, int itemNo) {
  PLAYER::BAG item;
  item.itemNo = itemNo;
  item.excelId = row.Id;
  item.durability = row.Durability;
  item.stackCount = PLAYER::BAG::CountOfNew(row);
  return item;
}

}  // namespace

// The item must bring its own slot number. An out-of-range number or an occupied slot gives false
// and changes nothing, so no item is overwritten.
bool PlayerManager::addInventory(const PLAYER::BAG& item) {
  if (item.itemNo < 1 || item.itemNo > PLAYER::CONST::MAX_BAGSIZE_BUF) return false;
  PLAYER::BAG& slot = playerClass.bag[item.itemNo - 1];
  if (slot.excelId != 0) return false;
  slot.Copy(item);
  slot.GenerateSortValue();
  return true;
}

bool PlayerManager::addInventoryForExternal(PLAYER::BAG& bagItemData) {
  // The number is written into the caller's item even if the bag is full; it is then -1 and
  // addInventory refuses it.
  bagItemData.itemNo = FindNewItemNoForBag();
  return addInventory(bagItemData);
}

bool PlayerManager::IsAddItem(const FloorItems& itemDatas) const {
  const auto isGold = [](const FloorItem& item) {
    const auto row = item->ExcelData();
    return row && KindOf(*row) == ItemKind::Gold;
  };
  // Contents of a folder have a parentNo and are not counted: a folder with three items in it
  // needs room for one. A list of nothing but gold passes whatever the bag holds, and so does an
  // empty list.
  const auto atTop =
      std::ranges::count_if(itemDatas, [](const FloorItem& item) { return item->parentNo == 0; });
  return std::ranges::all_of(itemDatas, isGold) ||
         GetItemNum() + atTop <= PLAYER::CONST::MAX_BAGSIZE;
}

PlayerManager::FloorItems PlayerManager::AddItem(const FloorItems& itemDatas) {
  return TakeIn(*this, itemDatas, AnnouncePickUp).left;
}

bool PlayerManager::AddItemFromEnemy(const FloorItems& itemDatas) {
  // A folder comes with all that is in it, or not at all.
  if (itemDatas.size() > 1 && FreeBagSlots() < std::ssize(itemDatas)) return false;
  const Intake intake = TakeIn(*this, itemDatas, AnnounceLoot);
  // Both tests are needed: an item that TakesSlot refuses leaves `left` empty although nothing was
  // taken.
  return intake.tookAny && intake.left.empty();
}

bool PlayerManager::AddItemAndIntoFolder(const FloorItems& itemDatas,
                                         const PLAYER::BAG& folderItem) {
  if (itemDatas.empty() || !IsFolder(folderItem)) return false;
  // Only the first item of the list is handled.
  ItemData& item = *itemDatas.front();
  const auto row = item.ExcelData();
  if (!TakesSlot(row.get())) return false;

  item.stackCount = std::max(item.stackCount, 1);
  // Existing stacks come first, so an item that merges completely never enters the folder.
  PLAYER::BAG* merged = Merge(item, *row);
  PLAYER::BAG* own = nullptr;
  if (item.stackCount > 0) {
    own = FindItemInBagFolder(folderItem.itemNo)
              ? Store(item, FindNewItemNoForFolderBag(), folderItem.itemNo)
              : Store(item, FindNewItemNoForBag(), 0);
  }
  if (own || merged) AnnouncePickUp(own ? *own : *merged);
  // Without a slot of its own, the item counts as added only if the stacks took all of it.
  if (!own) return item.stackCount == 0;

  if (own->parentNo != 0) {
    AnnounceFolderChange(*own);
    // The mark keeps "put_away" from running on an item that already carries it.
    if (!own->IsValue(kPutAwayMark)) {
      RunFolderAction(folderItem, "put_away", {own->itemNo}, kPutAwayMark);
    }
  }
  return true;
}

bool PlayerManager::pickupGold(int itemNo, MAP::ITEM::DATA& mapItemData, bool mapUpdate,
                               bool alwaysPickup) {
  // Gold that has been picked up before is taken at face value; otherwise dropping it and picking
  // it up again would apply the bonuses each time.
  const int amount = mapItemData.IsPickuped() ? mapItemData.stackCount
                                              : WithGoldBonuses(*this, mapItemData.stackCount);
  // With alwaysPickup the gold leaves the floor even when AddGold answers 0. An amount of 0 is
  // refused without the message about a full purse.
  if (playerClass.AddGold(amount) == 0 && !alwaysPickup) {
    if (amount != 0) Say(Message::GoldFull);
    return false;
  }
  TakeOffFloor(itemNo, mapUpdate);
  COMMAND::Helper::AddSE("getCoin");
  COMMAND::DATA(Message::GoldPickedUp, Params(amount), Params(amount))
      .FromDirection(playerClass.position, playerClass.direction)
      .Queue();
  RefreshCounters();
  return true;
}

bool PlayerManager::pickupArrow(int itemNo, MAP::ITEM::DATA& mapItemData, bool mapUpdate) {
  const int count = mapItemData.stackCount;
  // Arrows are taken all or not at all: with room for 5, a bundle of 6 stays where it is. The sum
  // is made in 64 bits so that it cannot overflow before the comparison.
  if (int64_t{playerClass.arrow} + count > PLAYER::CONST::MAX_ARROW) {
    AtPlayer(Message::NoRoomInBag, Params(mapItemData.JudgedName())).Queue();
    return false;
  }
  playerClass.AddArrow(count);
  TakeOffFloor(itemNo, mapUpdate);
  COMMAND::Helper::AddSE("getItem");
  AtPlayer(Message::ArrowsPickedUp, Params(count)).Queue();
  return true;
}

bool PlayerManager::pickupStackItem(int itemNo, MAP::ITEM::DATA& mapItemData, bool mapUpdate) {
  playerClass.AddStackItem(mapItemData.excelId, 1);
  // This item goes to a separate count and has no bag slot, hence the number -1.
  AnnounceGain(mapItemData.JudgedName(), -1);
  TakeOffFloor(itemNo, mapUpdate);
  return true;
}

void PlayerManager::pickupItem(int itemNo, MAP::ITEM::DATA& mapItemData, bool mapUpdate) {
  const auto row = mapItemData.ExcelData();
  if (!row) return;
  int rest = std::max(mapItemData.stackCount, 1);
  bool isMerged = false;
  for (PLAYER::BAG& slot : playerClass.bag) {
    // Only stacks at the top level are filled here, whereas Merge also reaches those inside
    // folders.
    const int moved = slot.parentNo == 0 ? FillStack(slot, *row, rest) : 0;
    // Every matching stack is filled, but only the first to take something is announced, with the
    // count it took.
    if (moved == 0 || std::exchange(isMerged, true)) continue;
    AnnouncePickUp(slot);
    NoteFirstFind(mapItemData, moved);
  }
  if (rest == 0) return TakeOffFloor(itemNo, mapUpdate);
  // Store copies this count, and the floor item keeps it if no slot is free. With 5 on the floor
  // and room for 2 in a stack, 3 go into a new slot or stay on the floor.
  if (isMerged) mapItemData.stackCount = rest;

  PLAYER::BAG* own = Store(mapItemData, FindNewItemNoForBag(), 0);
  if (!own && mapUpdate) {
    return AtPlayer(Message::NoRoomInBag, Params(mapItemData.JudgedName())).Item(itemNo).Queue();
  }
  TakeOffFloor(itemNo, mapUpdate);
  if (!own) return;
  // The mark stops ChargeFoundStaff from adding charges to this item again.
  own->SetIsPickuped(true);
  if (!isMerged) AnnouncePickUp(*own);
  // Sling arrows report their whole stack, other items count as one.
  NoteFirstFind(*own, row->Type == "SLING" && row->FittingType == "arrow" ? own->stackCount : 1);
}

void PlayerManager::stealItemFromEnemy() {
  const ExcelDataManager& tables = *ExcelDataManager::Instance();
  const auto& kinds = run::Map().floorAvailableItems;
  const auto row =
      kinds.empty() ? tables.GetItemData(kLootWithoutFloorItems) : run::Dice().Lots(kinds);
  if (!row || KindOf(*row) == ItemKind::Gold) return;

  PLAYER::BAG item = NewBagItem(*row, FindNewItemNoForBag());
  item.SetIsPickuped(true);
  // A full bag shows up only here: the number is then -1 and addInventory refuses it.
  if (!addInventory(item)) return Say(Message::NothingReceived);
  AtPlayer(Message::ItemReceived, Params(tables.GetItemName(row->Id).value_or("")))
      .Item(item.itemNo)
      .Queue();
}

void PlayerManager::setItemAdd(std::string_view itemCode) {
  const auto row = ExcelDataManager::Instance()->GetItemFromItemCode(itemCode);
  if (itemCode.empty() || !row || KindOf(*row) == ItemKind::Gold) return;
  // Arrows only raise the quiver's count, so they need no free slot.
  if (KindOf(*row) == ItemKind::Arrows) {
    playerClass.AddArrow(1);
  } else {
    PLAYER::BAG item = NewBagItem(*row, FindNewItemNoForBag());
    if (item.itemNo == -1) return;
    // The spelling of the code sets the item's state: one without lower-case letters arrives
    // identified, and one ending in '@' arrives cursed. Given a row for it, "ABC@" would be both.
    item.SetIsJudge(itemCode == AsciiUpper(itemCode) || item.IsJudge());
    item.SetIsCurse(itemCode.ends_with('@'));
    addInventory(item);
  }
  COMMAND::DATA(ACTION::NOTIFICATION, Message::ItemStowed).Queue();
}

}  // namespace RogueLib
