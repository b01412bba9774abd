/*
 * Fills the rooms of a floor with items, drawing twice for each: first one of the room's free item
 * points, then a choice from the weighted table that the point's value names. One ItemPlacer
 * serves the whole floor, so its tables and its running item number are shared by all rooms. Rates
 * of the player act in two places, on the number of tries in a room and on the weights inside a
 * table.
 */
#include "dungeon/generation/spawn/Items.h"

#include <cmath>
#include <optional>

#include "dungeon/Run.h"
#include "dungeon/core/damage/Calculation.h"
#include "dungeon/generation/spawn/LotsTable.h"
#include "dungeon/generation/spawn/SpawnSources.h"
#include "engine/system/Log.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/tables/core/ColumnTexts.h"

namespace RogueLib::MAP::Spawn {
namespace {

// A null row is the blank: LotsTable makes one to fill up a table, and ChoiceOf returns one for a
// text it cannot parse.
struct ItemChoice {
  std::shared_ptr<Master::Item> row;
  Master::ItemEntry entry;
};

// Rounds toward fewer: 7 at a rate of 0.5 gives 3. A rate of exactly 1 skips the float, which
// could not hold large counts exactly.
int ScaledDown(int count, float rate) {
  if (rate == 1.0f) return count;
  return Calculation::RoundHalfEven(std::floor(static_cast<float>(count) * rate));
}

// FittingType is asked before Type, so an "ex_stack_item" whose Type is "ITEM" takes
// exStackItemRate alone.
float RateOf(const Master::Item& row, const PLAYER::DATA& player) {
  if (row.FittingType == "ex_stack_item") return player.exStackItemRate;
  if (row.FittingType == "armament") return player.armRate;
  return row.Type == "ITEM" ? player.itemRate : 1.0f;
}

// Where the amount of an entry goes; none for kinds that have no amount.
int ItemData::*AmountOf(const Master::Item& row) {
  if (row.FittingType == "money" || row.Type == "SLING") return &ItemData::stackCount;
  if (row.Type == "WAND") return &ItemData::durability;
  if (row.Type == "WEAPON") return &ItemData::attackAdjust;
  if (row.Type == "ARMOR") return &ItemData::defenseAdjust;
  return row.FittingType == "folder" ? &ItemData::stackCount : nullptr;
}

int itemStackParse(Master::IntRange amount) {
  // The end that is passed lies one past the last amount, so 3 to 5 is asked for as 3 and 6. At
  // the largest int the 1 is left out, as the sum would overflow.
  const int end = amount.last + (amount.last < std::numeric_limits<int>::max() ? 1 : 0);
  return run::Dice().RangeInt(amount.first, end);
}

// Needs a choice with a row. The row gives the defaults, and a drawn amount then replaces one of
// them, so the amount must be set last.
MapManager::Item MakeItem(const ItemChoice& choice, int itemNo) {
  const Master::Item& row = *choice.row;
  const std::string& code = choice.entry.code;
  auto item = std::make_shared<ITEM::DATA>();
  item->itemNo = itemNo;
  item->excelId = row.Id;
  item->durability = row.Durability;
  item->stackCount = row.MergeCount;
  item->isFloorBit = 1;
  // The spelling of the code carries the flag: one lower-case ASCII letter is enough to clear it,
  // except for money.
  item->SetIsJudge(code == AsciiUpper(code) || row.FittingType == "money");
  item->SetIsCurse(code.ends_with('@'));
  if (const auto amount = AmountOf(row)) (*item).*amount = itemStackParse(choice.entry.amount);
  return item;
}

// Keeps a reference to the set, which must outlive it.
class ItemPlacer {
 public:
  explicit ItemPlacer(const Master::StageSetData& set)
      : set_(set), tables_(set.ItemSetsList.size()) {}

  void FillRoom(int roomNo) {
    std::vector<POINTINT> candidates =
        PointsWhere(OfRoom(map_.itemPointDictList, roomNo),
                    [this](const POINT& point) { return map_.mapArray[point].IsClear(); });
    // Both rates multiply: 5 items at rates of 1.5 and 1 become 7 tries.
    int count = ScaledDown(OfRoom(map_.roomLotsCountDict, roomNo).item,
                           player_.itemRate * player_.exStackItemRate);
    // The count is one of tries, not of items: a point without a table or a blank draw uses one
    // up, and its point too.
    for (; count > 0 && !candidates.empty() && itemNo_ < CONST::MAX_ITEM_NO; --count) {
      const POINTINT point = run::Dice().TakeLot(candidates);
      // Values count the lists from 1, hence the subtraction below.
      if (point.Value < 1 || point.Value > std::ssize(tables_)) continue;
      const ItemChoice choice = Table(point.Value - 1).Draw();
      // A number is used up only when an item is made, so blanks leave no gaps.
      if (choice.row) map_.dropItem(point.x, point.y, MakeItem(choice, itemNo_++));
    }
  }

 private:
  // Only the kinds of tables that were drawn from count as available on the floor.
  const LotsTable<ItemChoice>& Table(int index) {
    // Built at the first draw and kept. The vector never changes its size after construction, so
    // the returned reference stays good.
    if (tables_[index]) return *tables_[index];
    LotsTable<ItemChoice>& table = tables_[index].emplace();
    for (const auto& entry : set_.ItemSetsList[index]->ItemsList) {
      const ItemChoice choice = ChoiceOf(entry->Id);
      // An entry without a row keeps its full weight, so it yields nothing as often as it would
      // have been drawn.
      table.Add(choice, ScaledDown(entry->Num, choice.row ? RateOf(*choice.row, player_) : 1.0f));
      const bool isAvailable =
          choice.row && choice.row->FittingType.find("money") == std::string::npos;
      if (isAvailable && std::ranges::count(map_.floorAvailableItems, choice.row) == 0) {
        map_.floorAvailableItems.push_back(choice.row);
      }
    }
    // Total is not scaled, so low rates widen the blank: weights of 60 and 40 with a Total of 100,
    // the first at a rate of 0.5, give 30 + 40 and a blank of 30. Where the scaled weights reach
    // Total, no blank is added.
    table.FillUpTo(set_.ItemSetsList[index]->Total);
    return table;
  }

  ItemChoice ChoiceOf(const std::string& text) {
    try {
      Master::ItemEntry entry = Master::ParseItemEntry(text);
      // Braces evaluate from left to right, so the code is read before the entry is moved away.
      return {ExcelDataManager::Instance()->GetItemFromItemCode(entry.code), std::move(entry)};
    } catch (const engine::Error& error) {
      // One message for each placer, however many entries fail.
      if (!std::exchange(hasLogged_, true)) {
        engine::Log::Error("Item set " + std::to_string(set_.Id) + ": " + error.what());
      }
      return {};
    }
  }

  MapManager& map_ = run::Map();
  const PLAYER::DATA& player_ = run::Player();
  const Master::StageSetData& set_;
  std::vector<std::optional<LotsTable<ItemChoice>>> tables_;
  int itemNo_ = CONST::ITEM_INDEX_START;
  bool hasLogged_ = false;
};

}  // namespace

void Items::generate() {
  const auto set = StageSet(&Master::StageData::ItemSetId);
  if (!set) return;
  ItemPlacer placer(*set);
  for (const auto& [roomNo, room] : run::Map().roomDict) placer.FillRoom(roomNo);
}

}  // namespace RogueLib::MAP::Spawn
