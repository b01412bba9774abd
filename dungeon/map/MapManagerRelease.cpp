// Containers and their contents come onto the floor: from the floor, from the bag, from an enemy.

#include <algorithm>

#include "dungeon/core/characters/CharacterData.h"
#include "dungeon/core/commands/CommandHelper.h"
#include "dungeon/core/commands/JsonText.h"
#include "dungeon/core/items/PlayerBag.h"
#include "dungeon/core/run/Battle.h"
#include "dungeon/map/MapManager.h"
#include "dungeon/paths/MapDistanceDistribution.h"
#include "dungeon/specials/items/SpecialItem.h"
#include "masterdata/tables/dungeon/Item.h"

namespace RogueLib {
namespace {

using COMMAND::ACTION;

constexpr int kSpillReach = 2;

// A null item, or one without a master row, is no container.
bool IsContainer(const std::shared_ptr<ItemData>& item) {
  const auto row = item ? item->ExcelData() : nullptr;
  return row && row->IsFolder();
}

// Containers hold no containers: of several, only the first one counts.
template <class T>
struct Group {
  // Null entries are dropped, and any further container is filed among the contents. The group can
  // therefore hold fewer items than the list, but not more.
  explicit Group(const std::vector<std::shared_ptr<T>>& items) {
    // The container stands before its contents, among which may be empty ones.
    for (const std::shared_ptr<T>& item : items) {
      if (!item) continue;
      if (!container && IsContainer(item)) {
        container = item;
      } else {
        contents.push_back(item);
      }
    }
  }

  std::shared_ptr<T> container;
  std::vector<std::shared_ptr<T>> contents;
};

COMMAND::DATA FromPlayer(COMMAND::DATA command, POINT to) {
  const CharacterData& player = Battle::Current().PlayerRole();
  command.FromToDirection(player.position, to, player.direction);
  return command;
}

void QueueArrival(Message message, int itemNo, POINT cell, POINT extra) {
  FromPlayer(COMMAND::DATA(ACTION::NOTIFICATION, message), cell).Item(itemNo).Extra(extra).Queue();
}

// Identifies the item by excelId, where QueueArrival uses the floor number.
void QueueLoss(const ItemData& item) {
  const CharacterData& player = Battle::Current().PlayerRole();
  COMMAND::DATA(Message::ItemLost, Params(item.JudgedName()))
      .Item(item.excelId)
      .FromDirection(player.position, player.direction)
      .Queue();
}

// Writes the numbers into the item itself, so it must be handed a copy that nobody else relies on.
// A parentNo of 0 means that the item lies in no container; an entry already under itemNo is
// replaced.
void File(MapManager& map, MapManager::Item item, int itemNo, int parentNo) {
  item->itemNo = itemNo;
  item->parentNo = parentNo;
  map.itemDict[itemNo] = std::move(item);
}

// Copies the shared ItemData part into a new floor item, so the bag's slot is not changed.
MapManager::Item OutOfTheBag(const PLAYER::BAG& slot) {
  auto item = std::make_shared<MAP::ITEM::DATA>();
  item->ItemData::Copy(slot);
  item->isFloorBit = item->isShowBit = item->isPickupedBit = 1;
  return item;
}

// These two return the numbers that they have used.
std::vector<int> LayDownWhole(MapManager& map, const Group<PLAYER::BAG>& group,
                              std::vector<int> numbers, POINT cell) {
  // Trims the numbers to those needed. They were drawn for the full list, null entries included,
  // so this does not grow it.
  numbers.resize(1 + group.contents.size());
  File(map, OutOfTheBag(*group.container), numbers[0], 0);
  map.mapArray[cell].itemNo = static_cast<uint8_t>(numbers[0]);
  QueueArrival(Message::ItemAppeared, numbers[0], cell, cell);
  for (size_t i = 0; i < group.contents.size(); ++i) {
    // Contents get a table entry but no cell; parentNo is their only tie to the container. With
    // numbers 40, 41 and 42, the container lies on the cell as 40, and 41 and 42 name 40 as
    // parent.
    File(map, OutOfTheBag(*group.contents[i]), numbers[i + 1], numbers[0]);
  }
  return numbers;
}

// The broken container itself is not filed; only its contents are, as free items with no parent.
std::vector<int> Spill(MapManager& map, const Group<PLAYER::BAG>& group, std::vector<int> numbers,
                       POINT cell, POINT impact) {
  FromPlayer(COMMAND::DATA(Message::FolderBroke), cell)
      .Item(group.container->itemNo)
      .Extra(impact)
      .Queue();

  MapDistanceDistribution reach;
  reach.GenerateDistanceFloor(cell.x, cell.y, kSpillReach);
  std::vector<POINT> places = reach.NearSort();
  // Only cells that can take an item remain, and doorways are left clear. Order is kept, so the
  // first contents get the first places of the sort.
  std::erase_if(places, [&](POINT place) {
    return !map.IsItemPutDownReady(place.x, place.y) || map.mapArray[place].isDoorBit;
  });

  // With two places and three contents, two numbers are kept and the third item is reported lost.
  // The returned list thus names just the items that lie on the floor.
  numbers.resize(std::min(places.size(), group.contents.size()));
  for (size_t i = 0; i < group.contents.size(); ++i) {
    if (i >= numbers.size()) {
      QueueLoss(*group.contents[i]);
      continue;
    }
    File(map, OutOfTheBag(*group.contents[i]), numbers[i], 0);
    map.mapArray[places[i]].itemNo = static_cast<uint8_t>(numbers[i]);
    QueueArrival(Message::ItemFlewIn, numbers[i], places[i], impact);
  }
  return numbers;
}

void RunItemAction(const Master::Item& row, std::string_view event, const std::vector<int>& items) {
  const auto chain = SpecialItemUtil::CreateSpecial(row.ActionCommand(event));
  if (!chain) return;
  chain->ItemTarget = SpecialItem::ITEM_TARGET::MAPITEM;
  // The target kind and the numbers have to be set before ExecuteStart runs the chain.
  chain->ItemNo = items;
  chain->ExecuteStart();
}

}  // namespace

// Finds the container wherever it stands in the list, else gives the first entry, which may be
// null.
MapManager::Item MapManager::ItemFirst(const Items& items) {
  if (items.empty()) return nullptr;
  const auto container = std::ranges::find_if(items, IsContainer);
  return container == items.end() ? items.front() : *container;
}

bool MapManager::ReleaseItem(const Items& itemDatas, POINT pointValue, POINT pointValueOrg) {
  const Item lead = ItemFirst(itemDatas);
  if (!lead) return false;
  if (pointValue.IsZero() || !inner(pointValue)) {
    // The whole group is lost, but only the leading item is reported.
    QueueLoss(*lead);
    return false;
  }
  // All numbers are found before anything is changed, so a shortage leaves the map as it was.
  const std::vector<int> numbers = FindNewItemNo(static_cast<int>(itemDatas.size()));
  if (numbers.empty()) return false;

  const Group group(itemDatas);
  auto number = numbers.begin();
  const auto release = [&](const Item& item, int parentNo, bool takesCell) {
    File(*this, item->Clone(), *number, parentNo);
    if (takesCell) {
      mapArray[pointValue].itemNo = static_cast<uint8_t>(*number);
      QueueArrival(Message::ItemAppeared, *number, pointValue, pointValueOrg);
    }
    ++number;
  };
  // The container takes the cell whatever lay there, and goes first because the contents name its
  // number as parent.
  if (group.container) release(group.container, 0, true);
  for (const Item& item : group.contents) {
    // The cell is looked at again for each item, so once one lies there the rest are only filed in
    // the table.
    release(item, group.container ? numbers[0] : 0, mapArray[pointValue].itemNo == 0);
  }
  return true;
}

// Returns the number of the item that had to make way on the target cell, or 0. That item keeps
// its table entry, so the number is still good for finding it.
int MapManager::ReleaseItem(const BagItems& itemDatas, POINT targetPoint, bool isPutOn,
                            POINT orgPoint) {
  using Fate = Master::Item::ACTION_THROW_TYPE;
  const Group group(itemDatas);
  if (!group.container) return 0;
  if (targetPoint.IsZero() || !inner(targetPoint)) {
    QueueLoss(*group.container);
    return 0;
  }
  const std::vector<int> numbers = FindNewItemNo(static_cast<int>(itemDatas.size()));
  if (numbers.empty()) return 0;

  // Used without a null check, because Group accepts as container only an item that has a row.
  const auto row = group.container->ExcelData();
  const Fate fate = isPutOn ? static_cast<Fate>(row->IfPutOn()) : row->IfThrow();
  // Leaves before the cell or the table is touched; the numbers found above were not reserved.
  if (fate == Fate::LOST) {
    FromPlayer(COMMAND::DATA(Message::FolderThrown, Params(group.container->JudgedName())),
               targetPoint)
        .Item(row->Id)
        .Extra(targetPoint)
        .Queue();
    return 0;
  }

  // The cell is emptied first, since Spill would otherwise count it as occupied and could not use
  // it.
  int pushedOff = RemoveItemMap(targetPoint);
  const std::vector<int> placed = fate == Fate::BROKEN
                                      ? Spill(*this, group, numbers, targetPoint, orgPoint)
                                      : LayDownWhole(*this, group, numbers, targetPoint);
  if (placed.empty()) {
    // Only a spill can place nothing, when the container was empty or no cell was free. If the
    // cell held 12, it gets 12 back and the method returns 0.
    mapArray[targetPoint].itemNo = static_cast<uint8_t>(std::exchange(pushedOff, 0));
  }
  // This action runs even when nothing was placed, with an empty list; the one for breaking needs
  // at least one item.
  RunItemAction(*row, isPutOn ? "put_on" : "throw", placed);
  if (fate == Fate::BROKEN && !placed.empty()) RunItemAction(*row, "broken", placed);
  return pushedOff;
}

// Unlike the other releases, this draws no new numbers: each item keeps the itemNo it already has,
// and its clone replaces the entry under that number. The result is true even for an empty list.
bool MapManager::ReleaseItemFromEnemy(const Items& itemDatas, POINT pointValue) {
  const Group group(itemDatas);
  const auto release = [&](const Item& item, int parentNo, bool takesCell) {
    File(*this, item->Clone(), item->itemNo, parentNo);
    // Contents of a container stop here, filed but without a cell or a message.
    if (!takesCell) return;
    mapArray[pointValue].itemNo = static_cast<uint8_t>(item->itemNo);
    COMMAND::DATA(Message::ItemFell, Params(item->JudgedName()))
        .Item(item->itemNo)
        .From(pointValue)
        .Queue();
    COMMAND::DATA(ACTION::NOTIFICATION, Message::ItemAppeared)
        .Item(item->itemNo)
        .FromTo(pointValue, pointValue)
        .Queue();
  };
  if (group.container) release(group.container, 0, true);
  for (const Item& item : group.contents) {
    // The container's number ties the contents to it; without a container, the first item to find
    // the cell empty takes it.
    release(item, group.container ? group.container->itemNo : 0, mapArray[pointValue].itemNo == 0);
  }
  return true;
}

}  // namespace RogueLib
