// The table of floor items: numbers, look-ups, and where a flying item comes to rest.

#include <algorithm>
#include <bitset>
#include <utility>

#include "dungeon/Run.h"
#include "dungeon/paths/PathFinder.h"
#include "masterdata/formats/ExcelDataManager.h"

namespace RogueLib {
namespace {

using TakenNumbers = std::bitset<MAP::CONST::MAX_ITEM_NO>;

// Numbers outside the bitset are skipped, because std::bitset::set throws on a position past its
// end.
void MarkTaken(TakenNumbers& taken, int number) {
  if (number >= 0 && number < MAP::CONST::MAX_ITEM_NO) taken.set(number);
}

// An entry that is no item any more keeps no number.
TakenNumbers NumbersInUse(const MapManager& map) {
  TakenNumbers taken;
  for (const auto& [key, item] : map.itemDict) {
    // Goes by the item's own itemNo, not by its key. A stale entry may still sit in itemDict under
    // a number that is handed out again; storing the new item there replaces it.
    if (item && item->excelId != 0) MarkTaken(taken, item->itemNo);
  }
  return taken;
}

// All or nothing: gathers the lowest free numbers from first up to, but not including, end, and
// returns an empty list when fewer than count are left. With 5 and 7 taken, first 5 and count 2
// give 6 and 8; with end at 8 only 6 would be free, so the list comes back empty.
std::vector<int> FreeNumbers(const TakenNumbers& taken, int first, int end, int count) {
  std::vector<int> numbers;
  for (int number = first; number < end && std::ssize(numbers) < count; ++number) {
    if (!taken[number]) numbers.push_back(number);
  }
  if (std::ssize(numbers) < count) numbers.clear();
  return numbers;
}

int FirstOrZero(const std::vector<int>& numbers) { return numbers.empty() ? 0 : numbers.front(); }

// An empty list passes, since all_of holds for no elements, while a single null item makes the
// answer false.
bool AllAllow(const MapManager::Items& items, bool (ItemData::*allows)() const) {
  return std::ranges::all_of(items, [&](const auto& item) { return item && ((*item).*allows)(); });
}

// The cell itself, else a free neighbour by lot. (0, 0) in water and where there is no room.
POINT Landing(const MapManager& map, POINT cell) {
  if (map.mapArray[cell].IsWater() || !cell.InMapArray()) return {};
  if (map.IsItemPutDownReady(cell.x, cell.y)) return cell;
  std::vector<POINT> neighbours;
  for (const Step& step : kSteps) {
    const POINT next = cell + step.offset;
    if (map.mapArray[next].IsGround() && map.IsItemPutDownReady(next.x, next.y)) {
      neighbours.push_back(next);
    }
  }
  // A lot is drawn only when there is at least one candidate; a cell that is free itself uses no
  // random number.
  return neighbours.empty() ? POINT() : run::Dice().Lots(neighbours);
}

}  // namespace

std::vector<int> MapManager::FindNewItemNo(int count) const {
  TakenNumbers taken;
  // Counts each key as taken, even where the entry is null or has excelId 0, so a number given
  // here has no entry in the table yet.
  for (const auto& [key, item] : itemDict) MarkTaken(taken, key);
  return FreeNumbers(taken, MAP::CONST::ITEM_DROP_INDEX_START, MAP::CONST::MAX_ITEM_NO, count);
}

std::vector<int> MapManager::FindNewItemNoForFloors(int count) const {
  return FreeNumbers(NumbersInUse(*this), MAP::CONST::ITEM_INDEX_START, MAP::CONST::MAX_ITEM_NO,
                     count);
}

// Draws from the range that ends where the floor range begins, so held items and floor items do
// not use up each other's numbers. Nothing is reserved: a number stays free until an item is
// stored under it, so several must be asked for in one call.
std::vector<int> MapManager::FindNewItemNoForHaveEnemys(int count) const {
  return FreeNumbers(NumbersInUse(*this), MAP::CONST::ITEM_ENEMY_INDEX_START,
                     MAP::CONST::ITEM_INDEX_START, count);
}

int MapManager::FindNewItemNoForFloor() const { return FirstOrZero(FindNewItemNoForFloors(1)); }

int MapManager::FindNewItemNoForHaveEnemy() const {
  return FirstOrZero(FindNewItemNoForHaveEnemys(1));
}

void MapManager::AddHaveEnemyItem(const Item& mapItemData) {
  if (mapItemData) itemDict[mapItemData->itemNo] = mapItemData;
}

// An item that already has a number keeps it; only itemNo 0 asks for a new one. The table and the
// cell must both be written, because look-ups go from the cell's number to the table entry.
bool MapManager::dropItem(int x, int y, const Item& mapItemData) {
  if (!mapItemData || !inner({x, y})) return false;
  const int itemNo = mapItemData->itemNo != 0 ? mapItemData->itemNo : FindNewItemNoForFloor();
  // Also catches the 0 of a failed search, before the item, the table or the cell has been
  // changed.
  if (itemNo <= 0 || itemNo > MAP::CONST::MAX_ITEM_NO) return false;
  mapItemData->itemNo = itemNo;
  itemDict[itemNo] = mapItemData;
  mapArray(x, y).itemNo = static_cast<uint8_t>(itemNo);
  return true;
}

// Hands out the table's own entry, not a copy, so changes made through it reach the map.
MapManager::Item MapManager::getItemData(int x, int y) const {
  const int itemNo = mapArray(x, y).itemNo;
  if (itemNo == 0) return nullptr;
  const auto entry = itemDict.find(itemNo);
  return entry == itemDict.end() ? nullptr : entry->second;
}

// Returns clones, the item itself first and then whatever names it as parent. Changing them leaves
// the table as it was.
MapManager::Items MapManager::FindItem(int itemNo) const {
  Items items;
  if (itemNo == 0) return items;
  const auto collect = [&](int ItemData::*number) {
    for (const auto& [key, item] : itemDict) {
      if (item && (*item).*number == itemNo) items.push_back(item->Clone());
    }
  };
  collect(&ItemData::itemNo);
  // Contents are looked for only when the item itself was found, so a number left over in parentNo
  // alone yields nothing.
  if (!items.empty()) collect(&ItemData::parentNo);
  return items;
}

// Clears only the cell and returns the number it held, or 0. The table entry stays, so the caller
// can still look the item up, move it or erase it.
int MapManager::RemoveItemMap(POINT targetPoint) {
  return std::exchange(mapArray[targetPoint].itemNo, 0);
}

void MapManager::RemoveItem(const Item& itemData) {
  if (itemData) itemDict.erase(int{itemData->itemNo});  // a copy: the entry may be the last owner
}

void MapManager::RemoveItem(const Items& itemDatas) {
  for (const Item& item : itemDatas) RemoveItem(item);
}

int MapManager::BurnItem(POINT cell) {
  const Item item = getItemData(cell.x, cell.y);
  const auto row = item ? item->ExcelData() : nullptr;
  if (!row || row->IsExclusive) return 0;
  // The inner call empties the cell and yields its number, FindItem adds the contents filed under
  // that number, and all of them leave the table together.
  RemoveItem(FindItem(RemoveItemMap(cell)));
  return row->Id;
}

bool MapManager::IsPickupItem(const Items& items) { return AllAllow(items, &ItemData::IsPickup); }
bool MapManager::IsThrowItem(const Items& items) { return AllAllow(items, &ItemData::IsThrow); }
bool MapManager::IsUseItem(const Items& items) { return AllAllow(items, &ItemData::IsUse); }

bool MapManager::IsItemPutDownReady(int x, int y) const {
  const MAP::FLOOR& cell = mapArray(x, y);
  return cell.isWalkBit && cell.itemNo == 0 && cell.trapExcelId == 0 && cell.goalCommand.empty();
}

// Two outcomes: on a hit, pointValue holds the enemy's cell and number and pointValueOrg stays
// zero; otherwise pointValueOrg is where the flight ended and pointValue where the item comes to
// rest, which is (0, 0) if it finds no place.
void MapManager::throwPlayer(int x, int y, DIRECTION direction, int length, POINTINT& pointValue,
                             POINTINT& pointValueOrg) const {
  pointValueOrg = {};
  POINT cell(x, y);
  for (int flown = 1; inner(cell); ++flown) {
    const POINT next = cell + direction;
    // Tested before solidity, so an enemy inside a solid cell is still hit.
    if (const int enemyNo = mapArray[next].enemyNo) {
      pointValue = {next.x, next.y, enemyNo};
      return;
    }
    if (mapArray[next].IsSolid()) break;
    cell = next;
    // Compared after the step, so length 3 means three cells flown.
    if (flown == length) break;
  }
  const POINT landing = Landing(*this, cell);
  pointValueOrg = {cell.x, cell.y, 0};
  pointValue = {landing.x, landing.y, 0};
}

// A solid target is backed off by one cell on each axis towards the start: from (3, 5) to (7, 5)
// tries (6, 5), and from (3, 3) to (6, 6) tries (5, 5).
POINT MapManager::DropPosition(POINT fromPosition, POINT toPosition) const {
  if (!mapArray[toPosition].IsSolid()) return Landing(*this, toPosition);
  const auto towards = [](int from, int to) {
    return to < from ? to + 1 : to > from ? to - 1 : to;
  };
  return Landing(*this,
                 {towards(fromPosition.x, toPosition.x), towards(fromPosition.y, toPosition.y)});
}

POINT MapManager::NearestItemCell(POINT cell) const {
  const auto takesItem = [this](POINT p) { return IsItemPutDownReady(p.x, p.y); };
  if (takesItem(cell)) return cell;
  if (!cell.InMapArray()) return {};
  for (const int reach : {2, MAP::CONST::MAX_HEIGHT}) {
    const POINT found = PathFinder::FindNearest(cell, reach, false, takesItem);
    // Getting the start cell back counts as nothing found, as that cell was already refused above.
    // The short reach is tried before the long one.
    if (found != cell) return found;
  }
  return {};
}

// Under an item nobody would find the goal.
void MapManager::PlaceGoal(POINT cell, std::string_view command) {
  mapArray[cell].goalCommand = command;
  if (mapArray[cell].itemNo == 0) return;
  const POINT aside = NearestItemCell(cell);
  // With no free cell anywhere in reach, the item stays on the goal.
  if (aside.IsZero()) return;
  // Only the number moves between the cells; the table entry keeps its key.
  mapArray[aside].itemNo = static_cast<uint8_t>(RemoveItemMap(cell));
  COMMAND::DATA(COMMAND::ACTION::NOTIFICATION, Message::ItemFlewIn)
      .Item(mapArray[aside].itemNo)
      .FromTo(cell, aside)
      .Extra(cell)
      .Queue();
}

bool MapManager::IsItemGold(int x, int y) const {
  const Item item = getItemData(x, y);
  const ExcelDataManager* tables = ExcelDataManager::Instance();
  if (!item || !tables) return false;
  const auto gold = tables->GetItemDataforGold();
  return gold && gold->Id == item->excelId;
}

bool MapManager::IsCheckCleanGold(POINT target) const {
  return mapArray[target].enemyNo == 0 && IsItemGold(target.x, target.y);
}

// Looks through the whole room of the given cell; gold with an enemy on it does not count.
bool MapManager::isInRoomItemGold(int x, int y) const {
  return std::ranges::any_of(Room(mapArray(x, y).roomNo).position,
                             [this](POINT cell) { return IsCheckCleanGold(cell); });
}

}  // namespace RogueLib
