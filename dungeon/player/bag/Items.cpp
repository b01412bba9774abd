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
  if (!m.IsAddItem(items) || FreeBagSlots() == 0) return false;
  MapManager& map = Map();
  map.RemoveItem(items);
  map.RemoveItemMap(m.playerClass.position);
  for (const auto& left : m.AddItem(items)) {
    map.ReleaseItem({left}, NearestItemCell(m.playerClass.position), m.playerClass.position);
  }
  return true;
}

}  // namespace

ItemKind KindOf(const Master::Item& row) {
  static constexpr std::pair<std::string_view, ItemKind> kKinds[] = {
      {"money", ItemKind::Gold},
      {"arrow", ItemKind::Arrows},
      {"ex_stack_item", ItemKind::Stack},
      {"vorn", ItemKind::Vorn}};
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
  return static_cast<int>(std::ranges::count(Hero().bag, 0, &ItemData::itemNo));
}

POINT NearestItemCell(const POINT& cell) {
  const auto takesItem = [](POINT p) { return Map().IsItemPutDownReady(p.x, p.y); };
  if (takesItem(cell)) return cell;
  if (!cell.InMapArray()) return {};
  for (const int reach : {2, MAP::CONST::MAX_HEIGHT}) {
    const POINT found = PathFinder::FindNearest(cell, reach, false, takesItem);
    if (found != cell) return found;
  }
  return {};
}

bool PickUpUnderfoot(const PlayerManager::FloorItems& items) {
  PlayerManager& m = PlayerManager::Instance();
  if (items.size() > 1) return PickUpGroup(m, items);

  const auto item = Map().getItemData(Hero().position.x, Hero().position.y);
  const auto row = item->ExcelData();
  switch (KindOf(*row)) {
    case ItemKind::Gold:
      return m.pickupGold(item->itemNo, *item, true, false);
    case ItemKind::Arrows:
      return m.pickupArrow(item->itemNo, *item, true);
    case ItemKind::Stack:
      return m.pickupStackItem(item->itemNo, *item, true);
    case ItemKind::Vorn:
      return false;
    case ItemKind::Other:
      break;
  }
  ChargeFoundStaff(*item, [&] { return m.GetAppendWandNum(*row); });
  m.pickupItem(item->itemNo, *item, true);
  return true;
}

void ChargeFoundStaff(ItemData& item, const std::function<int()>& ofSouls) {
  PlayerManager& m = PlayerManager::Instance();
  if (!Contains(item.ExcelData()->FittingType, "staff") || item.IsPickuped()) return;
  if (m.FindNewItemNoForBag() == -1) return;
  int charges = m.vornAppendCheck("WAND", true);
  AddTo(charges, m.vornAppendCheck("WAND_S", true));
  AddTo(charges, ofSouls());
  if (charges < 1) return;
  item.AddDurability(charges);
  COMMAND::Helper::Add(Message::StaffChargesAdded, Params(charges));
}

void RunFolderAction(const PLAYER::BAG& folder, std::string_view action, std::vector<int> itemNos,
                     std::string_view mark) {
  const auto row = folder.ExcelData();
  const auto chain = row ? SpecialItemUtil::CreateSpecial(row->ActionCommand(action)) : nullptr;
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
