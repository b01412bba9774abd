/*
 * Chooses either the order of the careful bot or one of a random kind with random arguments, some
 * of them out of range on purpose. Ending and continuing a run are left to the careful bot.
 */
#include "dungeon/core/grid/DirectionHelper.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "tests/dungeon/support/Bot.h"
#include "tests/dungeon/support/TestRun.h"

namespace RogueLib {

Order WildBot::Choose(const TestRun& run) {
  using Kind = Order::Kind;
  const Order careful = careful_.Choose(run);
  // These two go before the dice, so a run that is over is not played on by chance.
  if (careful.kind == Kind::Leave || careful.kind == Kind::Continue) return careful;
  if (random_.Probability(45)) return careful;

  Order order{static_cast<Kind>(random_.RangeInt(0, static_cast<int>(Kind::SetTrap) + 1))};
  // A drawn Leave or Continue becomes Give, which therefore comes up more often than other kinds.
  if (order.kind == Kind::Leave || order.kind == Kind::Continue) order.kind = Kind::Give;
  order.direction = DirectionHelper::dir8[random_.RangeInt(0, 8)];
  const ExcelDataManager& tables = *ExcelDataManager::Instance();
  switch (order.kind) {
    case Kind::Skill:
      // The upper bound is exclusive: this gives -1 to 3.
      order.number = random_.RangeInt(0, 5) - 1;
      break;
    case Kind::Tap:
      order.number = random_.RangeInt(0, 11) - 5;
      order.other = random_.RangeInt(0, 15) - 7;
      break;
    case Kind::Give:
      order.number = random_.Lots(tables.excelItems)->Id;
      break;
    case Kind::Summon:
      order.number = random_.Lots(run.content->EnemyIds());
      break;
    case Kind::SetTrap: {
      const auto& trap = random_.Lots(tables.excelTraps);
      order.number = trap->Id;
      // This kind works every time, and would close a corridor for good.
      if (trap->DriverName == "teleportation_ensure") order.kind = Kind::Wait;
      break;
    }
    default:
      order.number = AnyItemNo(run);
      order.other = AnyItemNo(run);
  }
  return order;
}

// Mostly one that is in the bag.
int WildBot::AnyItemNo(const TestRun& run) {
  // A number from -20 to 279 keeps the list from being empty when the bag is.
  std::vector<int> numbers = {random_.RangeInt(0, 300) - 20};
  for (const PLAYER::BAG& item : run.player.bag) {
    if (item.itemNo != 0) numbers.push_back(item.itemNo);
  }
  return random_.Lots(numbers);
}

}  // namespace RogueLib
