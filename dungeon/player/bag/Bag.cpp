// The bag has 64 slots, of which eight items may lie at the top. The others are in folders: an item
// in one has the folder's number as its parentNo, and a folder's stackCount is what it can hold.

#include <algorithm>

#include "dungeon/combat/ItemBonuses.h"
#include "dungeon/player/Tools.h"
#include "dungeon/player/bag/Items.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/tables/dungeon/Item.h"

namespace RogueLib {
namespace {

using PLAYER::BAG;

// An itemNo of 0 marks a free slot, whose parentNo says nothing. A folder at the top counts as one
// item, its contents not at all.
bool IsAtTop(const BAG& item) { return item.itemNo != 0 && item.parentNo == 0; }

// Appends clones in slot order after what the list already holds, which lets FindItemInBag put the
// folder first.
template <class Test>
void AddCopies(PlayerManager::BagItems& copies, Test test) {
  for (const BAG& item : run::Player().bag) {
    if (item.itemNo != 0 && test(item)) copies.push_back(item.Clone());
  }
}

template <class Test>
PlayerManager::BagItems CopiesOf(Test test) {
  PlayerManager::BagItems copies;
  AddCopies(copies, test);
  return copies;
}

// A null entry fails the whole list, while an empty list passes, as all_of does.
bool AllCan(const PlayerManager::BagItems& items, bool (ItemData::*can)() const) {
  return std::ranges::all_of(items, [&](const auto& item) { return item && ((*item).*can)(); });
}

// Just the parentNo changes: the item keeps its slot and its number. Room and nesting are not
// checked here, so IntoItem must do so before the call.
void MoveWithinBag(BAG& item, int parentNo, const std::string& into, bool showMessage) {
  item.parentNo = parentNo;
  AnnounceFolderChange(item);
  if (!showMessage) return;
  AtPlayer(Message::PutIntoFolder, Params(into, item.JudgedName())).Item(item.itemNo).Queue();
}

}  // namespace

// Item numbers start at 1 and give the slot: number 5 is bag[4]. A free slot holds 0, which never
// equals a valid number, so it gives null like a number out of range.
const BAG* PlayerManager::BagSlot(int itemNo) const {
  if (itemNo < 1 || itemNo > PLAYER::CONST::MAX_BAGSIZE_BUF) return nullptr;
  const BAG& slot = playerClass.bag[itemNo - 1];
  return slot.itemNo == itemNo ? &slot : nullptr;
}

BAG* PlayerManager::BagSlot(int itemNo) {
  return const_cast<BAG*>(std::as_const(*this).BagSlot(itemNo));
}

// The limit counts items at the top, but the number may be that of any free slot. With eight at
// the top the answer is -1, however many slots are free.
int PlayerManager::FindNewItemNoForBag() const {
  return GetItemNum() < PLAYER::CONST::MAX_BAGSIZE ? FindNewItemNoForFolderBag() : -1;
}

// Takes the first free slot: if numbers 1 to 3 are used, index 3 is found and 4 returned. A full
// bag gives -1.
int PlayerManager::FindNewItemNoForFolderBag() const {
  const auto free = std::ranges::find(playerClass.bag, 0, &BAG::itemNo);
  return free == playerClass.bag.end() ? -1 : static_cast<int>(free - playerClass.bag.begin()) + 1;
}

int PlayerManager::GetItemNum() const {
  return static_cast<int>(std::ranges::count_if(playerClass.bag, IsAtTop));
}

int PlayerManager::FolderCount(int itemNo) const {
  // Without this check, number 0 would count every slot whose parentNo is 0.
  if (!BagSlot(itemNo)) return 0;
  return static_cast<int>(std::ranges::count(playerClass.bag, itemNo, &BAG::parentNo));
}

// A folder that can hold 10 and has 3 inside gives 7. One that is itself in a folder has no room,
// in keeping with the single level IntoItem allows. The subtraction is done in 64 bits before it
// is bounded.
int PlayerManager::RemainFolderCount(int itemNo) const {
  const BAG* folder = BagSlot(itemNo);
  return folder && IsAtTop(*folder) ? Bounded(int64_t{folder->stackCount} - FolderCount(itemNo))
                                    : 0;
}

std::string PlayerManager::getInventoryName(int itemNo) const {
  const BAG* item = BagSlot(itemNo);
  return item ? item->JudgedName() : std::string();
}

int PlayerManager::getEquipmentItem(std::string_view type) const {
  for (int itemNo = 1; itemNo <= PLAYER::CONST::MAX_BAGSIZE; ++itemNo) {
    const BAG& item = playerClass.bag[itemNo - 1];
    const auto row = item.IsEquipment() ? item.ExcelData() : nullptr;
    if (row && row->Type == type) return itemNo;
  }
  return 0;
}

// The item itself comes first, then whatever lies directly in it; an unknown number gives an empty
// list.
PlayerManager::BagItems PlayerManager::FindItemInBag(int itemNo) const {
  const BAG* item = BagSlot(itemNo);
  if (!item) return {};
  BagItems copies = {item->Clone()};
  AddCopies(copies, [&](const BAG& other) { return other.parentNo == itemNo; });
  return copies;
}

// Null means no such item, not a folder, or a full folder. Whether the folder is at the top is
// left to the caller.
PlayerManager::BagItem PlayerManager::FindItemInBagFolder(int itemNo) const {
  const BAG* item = BagSlot(itemNo);
  return item && IsFolder(*item) && FolderCount(itemNo) < item->stackCount ? item->Clone()
                                                                           : nullptr;
}

PlayerManager::BagItems PlayerManager::FindItemInBagAll() const { return CopiesOf(IsAtTop); }

PlayerManager::BagItems PlayerManager::FindItemAll() const {
  return CopiesOf([](const BAG&) { return true; });
}

// A single number brings a folder's contents along; with several, just the named items are copied
// and unknown numbers are skipped.
PlayerManager::BagItems PlayerManager::EnumerationBagItemAll(
    const std::vector<int>& itemNos) const {
  if (itemNos.size() == 1) return FindItemInBag(itemNos.front());
  BagItems copies;
  for (const int itemNo : itemNos) {
    if (const BAG* item = BagSlot(itemNo)) copies.push_back(item->Clone());
  }
  return copies;
}

PlayerManager::BagItems PlayerManager::EnumerationBagItemExclusionFolder() const {
  return CopiesOf([](const BAG& item) { return IsAtTop(item) && !IsFolder(item); });
}

// The first folder stands for the whole list, wherever it is; otherwise the first entry does. That
// entry may be null, which is why GetItemName checks the result.
PlayerManager::BagItem PlayerManager::ItemFirst(const BagItems& itemDatas) {
  for (const BagItem& item : itemDatas) {
    if (item && IsFolder(*item)) return item;
  }
  return itemDatas.empty() ? nullptr : itemDatas.front();
}

std::string PlayerManager::GetItemName(const BagItems& itemDatas) {
  const BagItem first = ItemFirst(itemDatas);
  return first ? first->JudgedName() : std::string();
}

bool PlayerManager::IsPutOnItem(const BagItems& itemDatas) {
  return AllCan(itemDatas, &ItemData::IsPutOn);
}

bool PlayerManager::IsThrowItem(const BagItems& itemDatas) {
  return AllCan(itemDatas, &ItemData::IsThrow);
}

bool PlayerManager::IsUseItem(const BagItems& itemDatas) {
  return AllCan(itemDatas, &ItemData::IsUse);
}

// Once the stage's teleport flag is set, nothing is unavailable. Before that, it holds for special
// skills whose type is one of the two below; a missing type reads as empty text and matches
// neither.
bool PlayerManager::IsUnavailableItem(const Master::Item& excelItemData) const {
  if (run::Engine().Stage().isTeleportReadyFlag) return false;
  if (!excelItemData.IsSpecialSkill()) return false;
  const std::string type = TextOf(MemberOf(excelItemData.ParamJson().get(), "special"), "type");
  return type == "teleport" || EqualIgnoringCase(type, "convene");
}

// Only the number is read, so a clone will do. The slot is cleared whatever its stackCount, which
// for a folder is capacity and not quantity.
void PlayerManager::RemoveItemInBag(const BAG& itemData) {
  deleteInventory(itemData.itemNo, 0, true);
}

// Given the list from FindItemInBag, this clears a folder together with its contents.
void PlayerManager::RemoveItemInBag(const BagItems& itemDatas) {
  for (const BagItem& item : itemDatas) {
    if (item) RemoveItemInBag(*item);
  }
}

// Taking 2 from a stack of 5 leaves 3; taking 5 clears the slot, as does any count when stackCount
// is 0. False means a number out of range; a slot that was already free still gives true.
bool PlayerManager::deleteInventory(int itemNo, int count, bool allClearFlag) {
  if (itemNo < 1 || itemNo > PLAYER::CONST::MAX_BAGSIZE_BUF) return false;
  BAG& slot = playerClass.bag[itemNo - 1];
  if (!allClearFlag && slot.stackCount > 0 && slot.stackCount > count) {
    AddTo(slot.stackCount, -int64_t{count});
  } else {
    slot.Reset();
  }
  return true;
}

// Moves an item into a folder, or to the top when intoItemNo is 0. Every refusal comes before the
// first change, so false leaves the bag as it was. An item already at the top cannot be sent to 0,
// since no folder has that number.
bool PlayerManager::IntoItem(int targetItemNo, int intoItemNo, bool showMessage) {
  constexpr std::string_view kTakenOutMark = "IsTakeFromFolder";
  BAG* item = BagSlot(targetItemNo);
  if (!item || targetItemNo == intoItemNo) return false;

  if (item->parentNo != 0) {
    const BAG* source = BagSlot(item->parentNo);
    const auto row = source ? source->ExcelData() : nullptr;
    // Asked for a move to another folder too, not just for one to the top.
    if (!row || !row->IsTakeFromFolder()) return false;
    if (intoItemNo == 0) {
      if (GetItemNum() >= PLAYER::CONST::MAX_BAGSIZE) return false;
      MoveWithinBag(*item, 0, StringManager::T("System:BAG"), showMessage);
      if (item->IsValue(kTakenOutMark)) return true;
      // The mark stays on the item, so its take_from_folder action runs once however often it is
      // taken out. It is set before the action, which therefore sees it.
      item->SetBool(kTakenOutMark, true);
      RunFolderAction(*source, "take_from_folder", {targetItemNo});
      return true;
    }
  }

  // This is a clone from before the move, so the mark checked below is the folder's earlier state.
  // Unlike the mark for taking out, that one belongs to the folder.
  const BagItem folder = FindItemInBagFolder(intoItemNo);
  // Groups have one level: what is in a folder inside another would be left behind with neither.
  if (!folder || folder->parentNo != 0 || FolderCount(targetItemNo) > 0) return false;
  MoveWithinBag(*item, intoItemNo, folder->JudgedName(), showMessage);
  if (!folder->IsValue(kPutAwayMark)) {
    RunFolderAction(*folder, "put_away", {targetItemNo}, kPutAwayMark);
  }
  return true;
}

// Runs the action for each folder, empty ones included, with the numbers of its contents. They are
// gathered just before each run, so changes made by an earlier folder's action are seen.
void PlayerManager::ExecuteFolderAction(std::string_view actionName) {
  if (!ItemBonuses::AreOn()) return;
  for (const BAG& folder : playerClass.bag) {
    if (folder.itemNo == 0 || !IsFolder(folder)) continue;
    std::vector<int> contents;
    for (const BAG& item : playerClass.bag) {
      if (item.itemNo != 0 && item.parentNo == folder.itemNo) contents.push_back(item.itemNo);
    }
    RunFolderAction(folder, actionName, std::move(contents));
  }
}

}  // namespace RogueLib
