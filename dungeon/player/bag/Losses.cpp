// Items that leave the bag: stolen, scattered, thrown or put down. None leaves it before the floor
// has a number for it.

#include <algorithm>

#include "dungeon/paths/MapDistanceDistribution.h"
#include "dungeon/player/Tools.h"
#include "dungeon/player/bag/Items.h"
#include "masterdata/tables/dungeon/Item.h"

namespace RogueLib {
namespace {

// Rolled in broadcastInventory for each cell that could take an item, not for each item.
constexpr int kScatterChance = 50;

// Draws a bag item with a chance in proportion to its weight, or answers 0 if none has any.
// Weights of 10, 0 and 30 give two entries and a total of 40; the item with 0 cannot be drawn.
int DrawItemBy(int (ItemData::*weightOf)() const) {
  std::vector<int> itemNos, weights;
  int total = 0;
  for (const PLAYER::BAG& item : run::Player().bag) {
    const int weight = item.itemNo != 0 && item.excelId != 0 ? (item.*weightOf)() : 0;
    if (weight <= 0) continue;
    itemNos.push_back(item.itemNo);
    weights.push_back(weight);
    AddTo(total, weight);
  }
  if (itemNos.empty()) return 0;
  const int drawn = run::Dice().ListLots(weights, total);
  // ListLots answers an index into the weights, which fits itemNos because both lists grow
  // together. An index past the end counts as no item.
  return drawn < std::ssize(itemNos) ? itemNos[drawn] : 0;
}

PlayerManager::FloorItem OutOfBag(const ItemData& item, int itemNo, int parentNo) {
  auto copy = std::make_shared<MAP::ITEM::DATA>();
  copy->ItemData::Copy(item);
  copy->itemNo = itemNo;
  copy->parentNo = parentNo;
  copy->isShowBit = 1;
  // The mark shows that the player has had this item, so picking it up again brings no staff
  // charges or gold bonuses.
  copy->SetIsPickuped(true);
  return copy;
}

// A copy of the item under a new number; none when the floor has no number left.
PlayerManager::FloorItem LayDown(const ItemData& item, const POINT& cell) {
  const int itemNo = run::Map().FindNewItemNoForFloor();
  // Null means that nothing was laid down. Callers test for it before they empty the bag slot, so
  // a failed drop does not lose the item.
  if (itemNo == 0 || !cell.InMapArray()) return nullptr;
  auto copy = OutOfBag(item, itemNo, 0);
  copy->isFloorBit = 1;
  run::Map().dropItem(cell.x, cell.y, copy);
  return copy;
}

COMMAND::DATA Arrival(Message message, const ItemData& item, const POINT& cell) {
  COMMAND::DATA notice = FromPlayerTo(cell, ACTION::NOTIFICATION, message);
  notice.itemNo = item.itemNo;
  return notice;
}

// What came to lie on the cell, if anything did.
PlayerManager::FloorItem Fly(Message flight, const ItemData& item, const std::string& name,
                             const POINT& cell, const POINT& endOfFlight) {
  // The flight is queued before the landing so that the notices follow in that order. It carries
  // the excelId because the item has no floor number yet.
  FromPlayerTo(cell, ACTION::MESSAGE, flight, Params(name))
      .Item(item.excelId)
      .Extra(endOfFlight)
      .Queue();
  // A zero cell means there is nowhere to land. The item is then reported as lost, as it is when
  // LayDown fails.
  const auto landed = cell.IsZero() ? nullptr : LayDown(item, cell);
  if (landed) {
    Arrival(Message::ItemAppeared, *landed, cell).Extra(endOfFlight).Queue();
  } else {
    AtPlayer(Message::ItemLost, Params(name)).Item(item.excelId).Queue();
  }
  return landed;
}

// Whether it has left the bag.
bool Scatter(PlayerManager& m, int itemNo, const POINT& cell) {
  const PlayerManager::BagItems items = m.FindItemInBag(itemNo);
  if (!IsGroup(items)) {
    m.dropItemToFloor(itemNo, cell);
    // dropItemToFloor answers nothing, so success is read from whether the slot is now empty.
    return !m.BagSlot(itemNo);
  }
  // A group needs a floor number for every item before any of them leaves the bag; otherwise it
  // stays whole.
  if (!m.IsPutOnItem(items) || run::Map().FindNewItemNo(static_cast<int>(items.size())).empty()) {
    return false;
  }
  m.RemoveItemInBag(items);
  run::Map().ReleaseItem(items, cell, true, cell);
  return true;
}

}  // namespace

bool PlayerManager::IsHaveItem() const {
  // These are the conditions DrawItemBy applies with PercentOfStolen, so this is true just when
  // GetRandomStealItemNo has something to draw from.
  return std::ranges::any_of(playerClass.bag, [](const PLAYER::BAG& item) {
    return item.itemNo != 0 && item.excelId != 0 && item.PercentOfStolen() > 0;
  });
}

int PlayerManager::GetRandomItemNo() const { return DrawItemBy(&ItemData::PercentOfRelease); }

int PlayerManager::GetRandomStealItemNo() const { return DrawItemBy(&ItemData::PercentOfStolen); }

// The first match in slot order is taken; 0 means the bag has none.
int PlayerManager::GetStealItemNo(std::string_view itemCode) const {
  for (const PLAYER::BAG& item : playerClass.bag) {
    const auto row = item.itemNo != 0 ? item.ExcelData() : nullptr;
    if (row && row->ItemCode == itemCode) return item.itemNo;
  }
  return 0;
}

int PlayerManager::ChangeBagToEnemyItem(int itemNo) {
  const BagItems items = FindItemInBag(itemNo);
  const std::vector<int> numbers =
      run::Map().FindNewItemNoForHaveEnemys(static_cast<int>(items.size()));
  // Numbers for all the items are secured before anything is moved, so an answer of 0 leaves the
  // bag as it was.
  if (items.empty() || numbers.empty()) return 0;
  for (size_t i = 0; i < items.size(); ++i) {
    // The first item becomes the parent of the others. With the numbers 7, 8 and 9, the first gets
    // 7 and parent 0, and the other two get parent 7.
    run::Map().AddHaveEnemyItem(OutOfBag(*items[i], numbers[i], i == 0 ? 0 : numbers.front()));
  }
  RemoveItemInBag(items);
  // The items that left may have been equipped, so the player's values are worked out again.
  calcEquipPlayer();
  return numbers.front();
}

void PlayerManager::dropItemToFloor(int itemNo, const POINT& itemPosition) {
  PLAYER::BAG* item = BagSlot(itemNo);
  const FloorItem dropped = item ? LayDown(*item, itemPosition) : nullptr;
  if (!dropped) return;
  item->Reset();
  Arrival(Message::ItemLeftBag, *dropped, itemPosition).Queue();
}

void PlayerManager::dumpItemToFloor(int itemNo) {
  PLAYER::BAG* item = BagSlot(itemNo);
  if (!item) return;
  const FloorItem dropped = LayDown(*item, playerClass.position);
  // Unlike dropItemToFloor, this tells the player when the item cannot be laid down.
  if (!dropped) return AtPlayer(Message::CannotPutDown).Queue();
  // The name has to be read before the slot is reset.
  AtPlayer(Message::ItemPutDown, Params(item->JudgedName())).Item(dropped->itemNo).Queue();
  item->Reset();
  Arrival(Message::ItemAppeared, *dropped, playerClass.position).Queue();
}

void PlayerManager::throwSlingItemToFloor(int itemNo, const POINT& itemPosition) {
  const PLAYER::BAG* item = BagSlot(itemNo);
  const FloorItem piece = item ? LayDown(*item, itemPosition) : nullptr;
  if (!piece) return;
  // The copy carries the whole stack's count, so it is cut to the one piece that flew. The bag's
  // stack is not touched; lowering it is up to the caller.
  piece->stackCount = 1;
  Arrival(Message::ItemAppeared, *piece, itemPosition).Queue();
}

void PlayerManager::throwItemToFloor(const PLAYER::BAG& bagItemData, const std::string& itemName,
                                     const POINT& pointValue, const POINT& pointValueOrg) {
  Fly(Message::ItemThrown, bagItemData, itemName, pointValue, pointValueOrg);
}

void PlayerManager::throwItemToFloor(const FloorItem& mapItemData, const std::string& itemName,
                                     const POINT& pointValue, const POINT& pointValueOrg) {
  if (!mapItemData) return;
  const FloorItem landed =
      Fly(Message::FloorItemThrown, *mapItemData, itemName, pointValue, pointValueOrg);
  // OutOfBag marks every copy as picked up, so the original's mark is put back. Otherwise a staff
  // thrown before it was ever picked up would miss its charges later.
  if (landed) landed->SetIsPickuped(mapItemData->IsPickuped());  // a find stays one
}

int PlayerManager::putoffItemToFloor(const PLAYER::BAG& bagItemData, const std::string& itemName,
                                     const POINT& pointValue) {
  // Read before the item lands, as landing may change the cell's number. The answer is what lay
  // there before, or 0 if nothing did or the item was lost.
  const int before = run::Cell(pointValue).itemNo;
  return Fly(Message::ItemTossed, bagItemData, itemName, pointValue, pointValue) ? before : 0;
}

void PlayerManager::broadcastInventory(int range) {
  range = std::clamp(range, 0, MAP::CONST::MAX_HEIGHT);
  const MapManager& map = run::Map();
  MapDistanceDistribution reach;
  reach.GenerateDistance(playerClass.position.x, playerClass.position.y, range);
  POINT northWest, southEast;
  POINTHelper::CalcLeftTopRightBottom(playerClass.position, range, northWest, southEast);

  bool hasScattered = false;
  ForEachCell(northWest, southEast, [&](const POINT& cell) {
    if (reach.GetValue(cell.x, cell.y) < 1 || !map.IsItemPutDownReady(cell.x, cell.y)) return;
    if (map.mapArray[cell].IsAisle() || !run::Dice().Probability(kScatterChance)) return;
    // Each draw sees the bag as the earlier cells left it, so a scattered item is not drawn twice.
    const int itemNo = GetRandomItemNo();
    if (itemNo != 0 && Scatter(*this, itemNo, cell)) hasScattered = true;
  });
  if (!hasScattered) AtPlayer(Message::NothingScattered).Queue();
  calcEquipPlayer();
}

}  // namespace RogueLib
