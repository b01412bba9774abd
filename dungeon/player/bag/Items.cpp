/*
 * Brings items from the floor to the player and holds the item rules that other bag code relies
 * on. TakeFromFloor is the way in: groups are moved together through AddItem, while a single item
 * is sent by its KindOf to the matching pick-up method. What is neither gold, arrows nor a stack
 * item passes through ChargeFoundStaff before it reaches pickupItem. The folder functions serve
 * items that are already in the bag.
 */
#include "dungeon/player/bag/Items.h"

#include <algorithm>

#include "dungeon/player/Tools.h"
#include "dungeon/specials/items/SpecialItem.h"
#include "masterdata/tables/dungeon/Item.h"

namespace RogueLib {
inline namespace player_side {
namespace {

// All of a group or nothing, but for contents for which the bag has no slot left.
bool PickUpGroup(PlayerManager& m, const PlayerManager::FloorItems& items) {
  // IsAddItem counts only top-level entries and lets a list of gold through, so a slot that is
  // really free is asked for as well.
  if (!m.IsAddItem(items) || FreeBagSlots() == 0) return false;
  MapManager& map = run::Map();
  // The group leaves the floor before AddItem runs, so whatever comes back is released as a fresh
  // drop. The nearest cell is looked up for each item anew, since the one before may have taken
  // it.
  map.RemoveItem(items);
  map.RemoveItemMap(m.playerClass.position);
  for (const auto& left : m.AddItem(items)) {
    map.ReleaseItem({left}, map.NearestItemCell(m.playerClass.position), m.playerClass.position);
  }
  return true;
}

// The charges that vorns add to a staff that is found for the first time.
void ChargeFoundStaff(PlayerManager& m, ItemData& item, bool isUnderfoot) {
  const auto row = item.ExcelData();
  if (!Contains(row->FittingType, "staff") || item.IsPickuped()) return;
  // A staff that finds no slot gets no charges. It would stay on the floor without the picked-up
  // mark and gain more with every attempt.
  if (m.FindNewItemNoForBag() == -1) return;
  int charges = m.vornAppendCheck("WAND", true);
  AddTo(charges, m.vornAppendCheck("WAND_S", true));
  AddTo(charges, isUnderfoot
                     ? m.GetAppendWandNum(*row)
                     : Calculation::Truncate(m.CollectPassiveSkillSum("on_get_wand", false, true)));
  if (charges < 1) return;
  item.AddDurability(charges);
  Say(Message::StaffChargesAdded, charges);
}

}  // namespace

ItemKind KindOf(const Master::Item& row) {
  static constexpr std::pair<std::string_view, ItemKind> kKinds[] = {
      {"money", ItemKind::Gold},
      {"arrow", ItemKind::Arrows},
      {"ex_stack_item", ItemKind::Stack},
      {"vorn", ItemKind::Vorn}};
  // The words are matched as parts of FittingType and the first hit wins, so the order of the
  // table matters: a type with both "arrow" and "vorn" is Arrows.
  for (const auto& [word, kind] : kKinds) {
    if (Contains(row.FittingType, word)) return kind;
  }
  return ItemKind::Other;
}

bool IsFolder(const ItemData& item) {
  const auto row = item.ExcelData();
  return row && row->IsFolder();
}

int FreeBagSlots() {
  // Contents of folders occupy slots of the same bag, so they reduce this number too.
  return static_cast<int>(std::ranges::count(run::Player().bag, 0, &ItemData::itemNo));
}

// The list must not be empty, since its first item is read unchecked. A lone folder underfoot is
// not sent to PickUpGroup but goes on as a single item.
bool TakeFromFloor(const PlayerManager::FloorItems& items, bool isUnderfoot) {
  PlayerManager& m = run::PlayerSide();
  if (items.size() > 1 && isUnderfoot) return PickUpGroup(m, items);
  if (IsGroup(items) && !isUnderfoot) {
    run::Map().RemoveItem(items);
    m.AddItem(items);
    return true;
  }

  const auto item = run::Map().itemDict.at(items.front()->itemNo);
  switch (KindOf(*item->ExcelData())) {
    case ItemKind::Gold:
      // Gold that was pushed off its cell is taken even if the purse is full; gold underfoot then
      // stays.
      return m.pickupGold(item->itemNo, *item, isUnderfoot, !isUnderfoot);
    case ItemKind::Arrows:
      return m.pickupArrow(item->itemNo, *item, isUnderfoot);
    case ItemKind::Stack:
      return m.pickupStackItem(item->itemNo, *item, isUnderfoot);
    case ItemKind::Vorn:
      // A vorn underfoot is left lying and costs no turn, but one that was pushed off goes on to
      // the bag.
      if (isUnderfoot) return false;
      break;
    case ItemKind::Other:
      break;
  }
  // Charges go on first, because pickupItem copies the item into its slot.
  ChargeFoundStaff(m, *item, isUnderfoot);
  m.pickupItem(item->itemNo, *item, isUnderfoot);
  return true;
}

void RunFolderAction(const PLAYER::BAG& folder, std::string_view action, std::vector<int> itemNos,
                     std::string_view mark) {
  const auto row = folder.ExcelData();
  const auto chain = row ? SpecialItemUtil::CreateSpecial(row->ActionCommand(action)) : nullptr;
  // A folder without a row, or without a special for this action, does nothing. The fields below
  // have to be set before ExecuteStart.
  if (!chain) return;
  chain->FolderItemNo = folder.itemNo;
  chain->OverwriteCheckName = mark;
  chain->ItemNo = std::move(itemNos);
  chain->ItemTarget = SpecialItem::ITEM_TARGET::PLAYERBAG;
  chain->ExecuteStart();
}

void AnnounceFolderChange(const PLAYER::BAG& item) {
  COMMAND::DATA(ACTION::SYSTEM, Message::FolderChanged, {},
                JsonText()
                    .Add("itemNo", std::to_string(item.itemNo))
                    .Add("parentItemNo", std::to_string(item.parentNo)))
      .Queue();
}

}  // namespace player_side
}  // namespace RogueLib
