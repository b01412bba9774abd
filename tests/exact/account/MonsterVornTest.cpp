/*
 * Checks the values of a vorn at a level, first up to the maximum level of its template and then
 * beyond it, where the rows of its limit breaks add to them. Both tests build the template by hand
 * and compare with worked numbers.
 */
#include <gmock/gmock.h>

#include "account/MonsterVorn.h"
#include "masterdata/tables/vorn/LimitBreakType.h"
#include "masterdata/tables/vorn/MonsterLevel.h"
#include "tests/masterdata/TestRows.h"

namespace {

using namespace Master;

// Attack and defence get the same range as HP, so one expected number serves for all three.
std::shared_ptr<VornTemplate> Card(int32_t maxLevel, int32_t base, int32_t most) {
  auto card = std::make_shared<VornTemplate>();
  card->Id = 1;
  card->MaxLevel = maxLevel;
  card->BaseHp = card->BaseAttack = card->BaseDefense = base;
  card->MaxHp = card->MaxAttack = card->MaxDefense = most;
  return card;
}

// The server works the same numbers out in single precision. In double precision those of levels 58
// and 66 are 299 and 328.
TEST(MonsterVornGrowth, IsSinglePrecision) {
  // Growth is linear: level 25 of 50 gives 100 + 900 * 24 / 49 = 540.8, so 541. Levels 58 and 66
  // fall exactly on 299.5 and 327.5, where the smallest error decides the rounding. With a maximum
  // level of 1 the formula would divide by zero, and the upper value is expected.
  const struct {
    int32_t maxLevel, base, most, level, hp;
  } cases[] = {{50, 100, 1000, 1, 100}, {50, 100, 1000, 25, 541}, {50, 100, 1000, 50, 1000},
               {99, 100, 443, 58, 300}, {99, 100, 443, 66, 327},  {1, 100, 1000, 1, 1000}};
  for (const auto& [maxLevel, base, most, level, hp] : cases) {
    MonsterVorn vorn;
    vorn.Template = Card(maxLevel, base, most);
    const auto param = vorn.ParamsOfLevel(level);
    EXPECT_EQ(param.Hp, hp) << "level " << level << " of " << maxLevel;
    EXPECT_EQ(param.Attack, hp);
    EXPECT_EQ(param.Defense, hp);
  }
}

TEST(MonsterVornGrowth, GoesOnBeyondTheLimit) {
  const auto step = [](const char* id, const char* hp, const char* attack) {
    return MakeRow<LimitBreakType>({{"id", id}, {"hp", hp}, {"attack", attack}, {"defense", "1"}});
  };
  LimitBreakType::Dict = RowDict<std::string, LimitBreakType>(
      Rows<LimitBreakType>{step("a", "1", "10"), step("b", "7", "70")});
  // Gives HP and attack five entries a row, HP rising by one each time: 1 to 5 and 7 to 11.
  // Defence keeps its single entry, so it counts once a row.
  for (const auto& [id, row] : LimitBreakType::Dict) {
    for (int32_t i = 1; i < 5; ++i) {
      row->HpList.push_back(row->HpList[0] + i);
      row->AttackList.push_back(row->AttackList[0]);
    }
  }
  MonsterVorn vorn;
  vorn.Template = Card(50, 100, 1000);
  vorn.Template->LimitBreakTypeList = {"a", "b"};
  // Each level beyond takes the next entry, row by row. Seven levels use all of "a" and two of
  // "b": HP 15 + 7 + 8, attack 50 + 140. After ten nothing is left to add.
  const struct {
    int32_t levelsBeyond, hp, attack, defense;
  } cases[] = {{0, 0, 0, 0},         {1, 1, 10, 1},         {5, 15, 50, 1},
               {7, 15 + 15, 190, 2}, {10, 15 + 45, 400, 2}, {15, 15 + 45, 400, 2}};
  for (const auto& [levelsBeyond, hp, attack, defense] : cases) {
    const auto param = vorn.ParamsOfLevel(50 + levelsBeyond);
    EXPECT_EQ(param.Hp, 1000 + hp) << levelsBeyond;
    EXPECT_EQ(param.Attack, 1000 + attack) << levelsBeyond;
    EXPECT_EQ(param.Defense, 1000 + defense) << levelsBeyond;
  }
}

}  // namespace
