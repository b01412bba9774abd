/*
 * Checks the damage formulas against numbers worked out by hand, from the bare curve and the
 * element factors up to whole blows between monsters, player and party members. The fixture takes
 * the random spread away, so that results can be compared exactly or nearly so. Most tests build
 * fighters or a PlayerPower, strike, then change one thing and strike again. Such changes add up
 * within a test, as do settings given to Configure, so the order of the checks matters.
 */
#include <gtest/gtest.h>

#include "dungeon/core/damage/CalculationBattle.h"
#include "dungeon/core/run/RogueDataManager.h"
#include "foundation/Configure.h"
#include "masterdata/tables/dungeon/AreaData.h"
#include "masterdata/tables/dungeon/DungeonData.h"
#include "tests/dungeon/core/Fighter.h"
#include "tests/dungeon/core/PartyDouble.h"

namespace RogueLib {
namespace {

using ELEMENT::TYPE;

// Hits without their spread.
class CalculationBattle : public testing::Test {
 protected:
  using Battle = RogueLib::CalculationBattle;

  // Configure is reached by static calls and outlives the fixture, so the destructor has to take
  // the setting back.
  CalculationBattle() { Configure::Parse("Game.NoRandom=true"); }
  ~CalculationBattle() override { Configure::Parse("Game.NoRandom=false"); }

  // Takes an earlier value of the counter and returns how many numbers were drawn after it.
  static int DrawsSince(int count) { return RogueDataManager::Random().Counter() - count; }
};

TEST_F(CalculationBattle, BendsTheDamageAtTwoRatios) {
  TestRun run;
  // The bends lie at the ratios 0.6 and 1.3. At 60 to 100 the factor is 0.6, which gives 36. Just
  // above it the result must be nearly the same, for the pieces of the curve have to meet without
  // a jump.
  EXPECT_FLOAT_EQ(Battle::calcDamage(60, 100, 100), 60 * 0.6f);
  EXPECT_NEAR(Battle::calcDamage(60.001f, 100, 100), 60 * 0.6f, 0.01f);
  EXPECT_FLOAT_EQ(Battle::calcDamage(130, 100, 100), 130 * 1.3f);
  EXPECT_NEAR(Battle::calcDamage(130.001f, 100, 100), 130 * 1.3f, 0.01f);
  EXPECT_FLOAT_EQ(Battle::calcDamage(100, 100, 100), 100);
  EXPECT_FLOAT_EQ(Battle::calcDamage(100, 100, 100, 50), 75);

  run.engine.IsRuzUdud2 = true;
  Configure::Parse(
      "Game.Hell2DamageTh1_2=0.5\nGame.Hell2DamageTh2_3=2\nGame.Hell2DamageGradient1=0.5\n"
      "Game.Hell2DamageGradient2=1\nGame.Hell2DamageGradient3=0.25");
  // Between the thresholds the factor equals the ratio. Below 0.5 it falls with gradient 0.5: at
  // 0.25 it is 0.5 - 0.5 * 0.25 = 0.375.
  EXPECT_FLOAT_EQ(Battle::calcDamage(25, 100, 100), 25 * 0.375f);
  EXPECT_FLOAT_EQ(Battle::calcDamage(150, 100, 100), 150 * 1.5f);
  // Above 2 it rises with gradient 0.25: at 4 it is 2 + 0.25 * 2 = 2.5.
  EXPECT_FLOAT_EQ(Battle::calcDamage(400, 100, 100), 400 * 2.5f);
}

TEST_F(CalculationBattle, WeighsElements) {
  TestRun run;
  EXPECT_EQ(Battle::ElementAmplifier(TYPE::FIRE, TYPE::TREE), 1.5f);
  EXPECT_EQ(Battle::ElementAmplifier(TYPE::FIRE, TYPE::WATER), 0.75f);
  EXPECT_EQ(Battle::ElementAmplifier(TYPE::LIGHT, TYPE::DARK), 1.5f);
  // The last argument switches the bonus between light and dark off.
  EXPECT_EQ(Battle::ElementAmplifier(TYPE::LIGHT, TYPE::DARK, true), 1);
  EXPECT_EQ(Battle::ElementAmplifier(TYPE::POISON, TYPE::TREE), 1);
  // A number that is no element must come out neutral.
  EXPECT_EQ(Battle::ElementAmplifier(static_cast<TYPE>(-1), TYPE::TREE), 1);
}

TEST_F(CalculationBattle, LetsEnemiesHitEachOther) {
  TestRun run;
  EnemyClass from;
  MakeFighter(from);
  EnemyClass to;
  MakeFighter(to);
  from.attack = 100;
  to.defense = 50;
  const int count = RogueDataManager::Random().Counter();
  const DamageInfo hit = Battle::CalcDamage(from, to, false);
  EXPECT_FLOAT_EQ(hit.BaseNum, 76.55f);
  EXPECT_EQ(hit.Num(), 77);
  EXPECT_EQ(DrawsSince(count), 1);  // although the spread is off

  from.excelEnemyData->CriticalDamageRate = 150;
  from.AddDriverParam("CRITICAL_DAMAGE:50");
  // The rate of the row and the driver parameter are added: 150 + 50 is 200 percent, twice the
  // plain blow.
  EXPECT_FLOAT_EQ(Battle::CalcDamage(from, to, true).BaseNum, 2 * 76.55f);
  to.UpdateProtect(5);
  // The protection halves the blow and stays in force for the checks below.
  EXPECT_FLOAT_EQ(Battle::CalcDamage(from, to, false).BaseNum, 76.55f / 2);
  to.defense = 1;
  const float leastDefense = Battle::CalcDamage(from, to, false).BaseNum;
  to.defense = 0;
  // A defense of 0 counts as 1.
  EXPECT_EQ(Battle::CalcDamage(from, to, false).BaseNum, leastDefense);
  from.attack = 0;
  // The least damage is 1, and the protection does not halve it.
  EXPECT_EQ(Battle::CalcDamage(from, to, false).BaseNum, 1);
}

TEST_F(CalculationBattle, AddsTheVornsOfThePlayerUp) {
  TestRun run;
  PlayerPower power;
  VornPower vorn;
  vorn.attack = 300;
  vorn.element = TYPE::FIRE;
  VornPower burst = vorn;
  burst.bursted = true;
  // The slots are empty, plain and bursted, which shows that hits keep their places: hits[0] is
  // the common blow, and hits[1] to hits[3] belong to the slots.
  power.vorns = {std::nullopt, vorn, burst};
  power.weaponElement = TYPE::WATER;

  EnemyClass enemy;
  MakeFighter(enemy);
  enemy.defense = 300;
  enemy.elementType = TYPE::TREE;
  const int count = RogueDataManager::Random().Counter();
  const auto hits = Battle::CalcDamagesToEnemy(power, enemy);
  // One draw for the common blow and one for the bursted vorn; the blows of 0 draw nothing.
  EXPECT_EQ(DrawsSince(count), 2);

  // 300 against 300, a third of it, half by the attack rate, half as much again by the element.
  EXPECT_EQ(hits[0].BaseNum, 150);
  EXPECT_EQ(hits[0].Num(), 135);  // the weapon is weak here
  EXPECT_EQ(hits[1].Num(), 0);
  EXPECT_EQ(hits[2].Num(), 0);
  // One vorn gives 50 * 1.5 = 75, half of the common 150. The weak weapon does not touch it.
  EXPECT_EQ(hits[3].Num(), 75);  // by the slot of the vorn, whatever slots are empty
  EXPECT_TRUE(hits[3].IsAmplifiedByElement);
  const auto critical = Battle::CalcDamagesToEnemy(power, enemy, true);
  EXPECT_EQ(critical[0].Num(), 270);
  EXPECT_EQ(critical[3].Num(), 150);

  power.braveChainCount = 5;
  power.braveChainBonus = 0.5f;
  power.vornFactor[static_cast<int>(TYPE::TREE)] = 2;
  run.player.UpdateWeakened(3);
  // The factor against trees and the chain give 2 * 1.5 = 3, and being weakened halves it to 1.5.
  EXPECT_EQ(Battle::CalcDamagesToEnemy(power, enemy)[3].BaseNum, 50 * 1.5f);
  run.player.ClearWeakened();
  run.player.UpdatePowerUp(3, 1.5f);
  // Without the weakness the whole 3 is back, and the power-up multiplies it by 1.5.
  EXPECT_EQ(Battle::CalcDamagesToEnemy(power, enemy)[3].BaseNum, 50 * 3 * 1.5f);
}

TEST_F(CalculationBattle, TakesThePowerOfThePlayersParty) {
  TestRun run;
  run.OpenRoom();
  const EnemyClass& enemy = run.PutEnemy(run.Near(1, 0));
  // Three times 20 against 20: a third of it, half by the attack rate, is 3 for each vorn.
  EXPECT_EQ(Battle::CalcTotalDamageToEnemy(enemy), 9);
  run.player.equippedVorns[1].bursted = true;
  // The bursted vorn still shares in the common 9 and adds a blow of 3 of its own.
  EXPECT_EQ(Battle::CalcTotalDamageToEnemy(enemy), 9 + 3);
}

TEST_F(CalculationBattle, SetsThePlayersDefenseAgainstAnEnemy) {
  TestRun run;
  PlayerPower power;
  VornPower vorn;
  vorn.defense = 100;
  vorn.shieldBonus = 1.2f;
  vorn.defenseFactor = 1.5f;
  vorn.defensePlus = 20;
  // Each vorn defends with 100 * 1.2 * 1.5 + 20 = 200, and the empty slot adds nothing.
  power.vorns = {vorn, vorn, std::nullopt};
  power.armamentDefense = 100;
  power.defense = 50;
  power.defenseItem = 51;  // together 601, a third of it rounded down is 200
  // A factor on the damage taken: above 1 it makes dark blows heavier, here 100 to 125.
  power.resistance[static_cast<int>(TYPE::DARK)] = 1.25f;

  EnemyClass enemy;
  MakeFighter(enemy);
  enemy.attack = 200;
  enemy.elementType = TYPE::DARK;
  const DamageInfo hit = Battle::CalcDamageEnemyToPlayer(enemy, power, false);
  // 200 against 200 leaves the attack as it is, and the attack rate halves it.
  EXPECT_FLOAT_EQ(hit.BaseNum, 100);
  EXPECT_EQ(hit.Num(), 125);
  EXPECT_EQ(hit.Element, TYPE::DARK);
  EXPECT_TRUE(hit.IsAmplifiedByElement);
}

TEST_F(CalculationBattle, GivesMembersOfAPartyTheirBonuses) {
  TestRun run;
  run.engine.StageLoad(101);  // of dungeon 1
  PartyDouble battle(run);
  const auto area = std::make_shared<Master::AreaData>();
  area->Id = 4;
  run.map.dungeonData->area = area;
  EnemyClass from;
  MakeFighter(from);
  EnemyClass to;
  MakeFighter(to);
  from.enemyNo = 1;
  from.pvpData.partyNo = 1;
  from.attack = 100;
  from.defense = 50;
  to.enemyNo = 2;
  to.pvpData.partyNo = 2;
  to.defense = 100;
  to.AddDriverParam("SPLIT:OWNER");
  // These are the addresses of the fighters above, so later changes to them count in the battle
  // too.
  battle.field = {&from, &to};

  // The base is the mean of the attacker's attack and defense.
  const DamageInfo plain = Battle::CalcDamage(from, to, false);
  EXPECT_FLOAT_EQ(plain.BaseNum, 37.5f);
  EXPECT_EQ(plain.Amplifier, 1);

  // Ids are joined by underscores, and one match is enough: area 4 is found in 3_4 but not in 3.
  // An amp that is no number counts as 1, so two limit breaks give 1 + 2 * 0.25 = 1.5.
  struct {
    const char* parameter;
    const char* value;
    float amplifier;
  } const cases[] = {
      {"SOLO_DUEL_AMPLIFY_AREA", "id=3_4&amp=2", 2},
      {"SOLO_DUEL_AMPLIFY_AREA", "id=3&amp=2", 1},
      {"SOLO_DUEL_AMPLIFY_AREA", "id=4&amp=x&limitbreak_bonus=0.25", 1.5f},  // two limit breaks
      {"SOLO_DUEL_AMPLIFY_DUNGEON", "id=1&amp=3", 3},
      {"SOLO_DUEL_AMPLIFY_SPLIT_OWNER", "id=9_2&amp=1.5", 1.5f},
      {"SOLO_DUEL_AMPLIFY_SPLIT_OWNER", "id=1&amp=1.5", 1},
  };
  battle.isSoloDuel = true;
  for (const auto& c : cases) {
    SCOPED_TRACE(c.value);
    // Keeps the bonus of the previous case from mixing with this one.
    from.driverParams.Clear();
    from.AddDriverParam(std::string(c.parameter) + ":" + c.value);
    const DamageInfo hit = Battle::CalcDamage(from, to, false);
    EXPECT_EQ(hit.Amplifier, c.amplifier);
    EXPECT_EQ(hit.IsAmplifiedByAttribute, c.amplifier != 1);
  }

  from.driverParams.Clear();
  from.elementType = TYPE::LIGHT;
  to.elementType = TYPE::DARK;
  Configure::Parse(
      "SoloDuel.Correction.damage.lightDarknessAttribute=2\n"
      "SoloDuel.Correction.playerYoDamage.lightDarknessAttribute=3\n"
      "SoloDuel.Correction.calcHitPoint=0.5");
  // The three corrections are multiplied: 2 * 3 * 0.5 = 3. The usual 1.5 of light against dark
  // does not enter.
  EXPECT_EQ(Battle::CalcDamage(from, to, false).Amplifier, 3);
  Configure::Parse("SoloDuel.Correction.enemyYoDamage.lightDarknessAttribute=5");
  // With the roles exchanged the enemy's correction replaces the player's: 2 * 5 * 0.5 = 5.
  EXPECT_EQ(Battle::CalcDamage(to, from, false).Amplifier, 5);

  battle.isSoloDuel = false;
  Configure::Parse("PVP.Correction.damage.lightDarknessAttribute=4\nPVP.Correction.calcHitPoint=2");
  // Outside a solo duel only the PVP settings count: 4 * 2 = 8.
  EXPECT_EQ(Battle::CalcDamage(from, to, false).Amplifier, 8);
}

}  // namespace
}  // namespace RogueLib
