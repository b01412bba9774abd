// What an enemy carries, decided when it is born.

#include <optional>

#include "dungeon/enemy/World.h"
#include "engine/system/Log.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/tables/core/ColumnTexts.h"

namespace RogueLib {
namespace {

// What `parse` makes of a column; nothing, and a line in the log, when the text is malformed.
template <class Parse>
auto ParsedOrLogged(const EnemyClass& enemy, Parse parse) -> std::optional<decltype(parse())> {
  // Catches engine errors alone, so that a bad text costs the enemy its drop and not the whole
  // floor. Any other exception passes through.
  try {
    return parse();
  } catch (const engine::Error& error) {
    engine::Log::Warning("The drops of enemy " + std::to_string(enemy.excelId) + ": " +
                         error.what());
    return std::nullopt;
  }
}

// Weights are shares of 255. With 30 and 50 the total is 80, so a third lot of 175 is added that
// stands for no item. Where the weights come to more than 255 there is no such lot, and the draw
// is made over their real total.
std::shared_ptr<Master::Item> DrawDrop(Master::WeightedNames drops) {
  constexpr int kWhole = 255;
  const int total = drops.Total();
  if (total < kWhole) drops.weights.push_back(kWhole - total);  // of no item
  const int drawn = run::Dice().ListLots(drops.weights, std::max(total, kWhole));
  // The lot for no item has a weight but no name, so its index lies just past the names.
  if (drawn >= std::ssize(drops.names)) return nullptr;
  return ExcelDataManager::Instance()->GetItemFromItemCode(drops.names[drawn]);
}

}  // namespace

// The number is cleared first, so each early return leaves the enemy carrying nothing: an empty or
// malformed column, a draw of no item, or no free item number.
void EnemyManager::SetEnemydropItemCommonProcessing(EnemyClass& enemyObject,
                                                    std::string_view dropItem255) {
  enemyObject.haveItemNo = 0;
  if (dropItem255.empty()) return;
  auto drops = ParsedOrLogged(enemyObject, [&] { return Master::ParseWeightedNames(dropItem255); });
  const auto row = drops ? DrawDrop(std::move(*drops)) : nullptr;
  if (!row) return;
  // Asked for only once an item is certain. 0 means that no number could be had.
  const int itemNo = run::Map().FindNewItemNoForHaveEnemy();
  if (itemNo == 0) return;

  const auto item = std::make_shared<MAP::ITEM::DATA>();
  // The enemy and the item must hold the same number, since that is the link between them.
  item->itemNo = enemyObject.haveItemNo = itemNo;
  item->excelId = row->Id;
  item->durability = row->Durability;
  item->attackPercent = item->defensePercent = 100;
  if (row->IsFolder()) item->stackCount = row->MergeCount;
  // Comes after the folder's count and so overrides it. The upper bound is exclusive, which makes
  // 1 to 10 pieces.
  if (row->Type == "SLING") item->stackCount = run::Dice().RangeInt(1, 11);
  item->isFloorBit = 0;
  item->isShowBit = 1;
  run::Map().AddHaveEnemyItem(item);
}

// A column of "10-20" draws from 10 to 20, both included. A draw of 15 at a rate of 1.5 comes to
// 22.5, of which 22 is kept.
void EnemyManager::setEnemydropGoldCommonProcessing(EnemyClass& enemyObject,
                                                    std::string_view dropGold) {
  enemyObject.gold = 0;
  const auto range = ParsedOrLogged(enemyObject, [&] { return Master::ParseRange(dropGold, '-'); });
  if (!range) return;
  const int amount = run::Dice().RangeInt(range->first, range->last + 1);
  // Rocks carry the amount as drawn, whatever the player's gold rate.
  const float rate = enemyObject.IsRock() ? 1.0f : run::Player().goldRate;
  enemyObject.gold = Calculation::Truncate(rate * static_cast<float>(amount));
}

// Only notes on the enemy which vorn it carries. The card comes from the enemy's own row, and a
// number without a slot changes nothing.
void EnemyManager::AddVorn(int enemyNo, int level, int plusHp, int plusAttack, int plusDefense) {
  EnemyClass* enemy = Find(enemyNo);
  if (!enemy) return;
  enemy->haveVornNo = enemy->ExcelData().CardId;
  enemy->haveVornLevel = level;
  enemy->haveVornPlusHp = plusHp;
  enemy->haveVornPlusAttack = plusAttack;
  enemy->haveVornPlusDefense = plusDefense;
}

}  // namespace RogueLib
