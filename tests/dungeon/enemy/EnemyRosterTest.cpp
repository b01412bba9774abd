/*
 * Exercises the manager that holds all enemies of a floor: handing out numbers, drops, splitting,
 * rebirth, respawning, gathering and waking. Most tests open a room, call one manager method
 * directly instead of playing a turn, and then read the enemies, the map cells and the messages.
 * Handles are used where an enemy may die, since its number can pass to a newcomer. The last part
 * lets the enemies of the sample content fight and die while a log collector watches for
 * complaints.
 */
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/tables/dungeon/StageData.h"
#include "tests/dungeon/enemy/EnemyTest.h"

namespace RogueLib {
namespace {

class Roster : public EnemyTest {
 protected:
  // Returns the id as text because rebirthList holds strings.
  std::string EntryOf(std::string params) {
    return std::to_string(run.content->NewEnemy(params)->Id);
  }
};

TEST_F(Roster, SlotsAreHandedOutInTurnAndNeverTheLast) {
  run.OpenRoom(15, 15);
  const auto row = run.content->NewEnemy();
  EXPECT_FALSE(run.enemies.Create(run.player.position, row, 0));
  // The square has 225 cells, far more than there are numbers to give, so creation stops at 127
  // enemies with cells still free.
  ForEachCell(run.Near(-7, -7), run.Near(7, 7),
              [&](POINT cell) { run.enemies.Create(cell, row, 0); });
  EXPECT_EQ(run.enemies.actionList.size(), 127);
  EXPECT_EQ(run.enemies.actionList.front(), 2);  // the refused one has moved the search on

  // A handle still resolves after death, though no longer as alive. It goes stale once the number
  // is given to another enemy, which the second Create below does.
  const EnemyHandle old = run.enemies.Find(7)->Handle();
  const POINT cell = old.Get()->position;
  run.enemies.Dead(7);
  EXPECT_TRUE(old.Get() && !old.Alive());
  EXPECT_FALSE(run.enemies.Create(cell, row, 7));
  EXPECT_TRUE(run.enemies.Create(cell, row, 0));
  EXPECT_EQ(old.Get(), nullptr);
}

TEST_F(Roster, NobodyActsWhenThePlayerLosesTheRestOfHisTurn) {
  const EnemyClass& enemy = Alone("");
  run.playerManager.isPassTillNextTurnFlag = true;
  run.enemies.TurnExecuteAttack();
  // The counter is checked besides the messages because an enemy that acted without result could
  // leave no message.
  EXPECT_EQ(enemy.turnCounter, 0);
  EXPECT_THAT(run.TakeMessages(), IsEmpty());
}

TEST_F(Roster, Drops) {
  EnemyClass& enemy = Alone("");
  int carried = 0;
  for (int i = 0; i < 200; ++i) {
    // The chance is out of 255: 51 / 255 is one fifth, so about 40 of 200 tries succeed. A miss
    // must also reset haveItemNo, or the item of an earlier hit would be counted again. Each try
    // costs exactly one random draw.
    EnemyManager::SetEnemydropItemCommonProcessing(enemy, "I01,51");
    carried += enemy.haveItemNo != 0;
    run.map.itemDict.clear();
  }
  EXPECT_NEAR(carried, 40, 15);
  EXPECT_EQ(run.TakeDraws(), 200);

  EnemyManager::SetEnemydropItemCommonProcessing(enemy, "F01,255");
  EXPECT_EQ(run.map.itemDict.at(enemy.haveItemNo)->stackCount, 3) << "what a pouch can hold";

  LogLines log;
  // A chance that is no number gives no item and one line in the log.
  EnemyManager::SetEnemydropItemCommonProcessing(enemy, "I01,many");
  EXPECT_EQ(enemy.haveItemNo, 0);
  EXPECT_EQ(log.Take().size(), 1);

  // The player's rate applies to ordinary enemies, with the fraction cut off: 11 * 1.5 = 16.5
  // becomes 16. An enemy with ROCK keeps the plain 11.
  run.player.goldRate = 1.5f;
  EnemyManager::setEnemydropGoldCommonProcessing(enemy, "11");
  EXPECT_EQ(enemy.gold, 16);
  enemy.AddDriverParam("ROCK");
  EnemyManager::setEnemydropGoldCommonProcessing(enemy, "11");
  EXPECT_EQ(enemy.gold, 11);
}

TEST_F(Roster, TheHalfOfASplitLivesAndTheSourceKeepsWhatItCarries) {
  const auto row = run.content->NewEnemy();
  // 999 exceeds the 255 that already means certainty, so the source surely carries an item to
  // compare with.
  row->DropItem255 = "I01,999";
  EnemyClass& source = Alone(row);
  const int carried = source.haveItemNo;
  source.hitPoint = 37;
  source.poisonRateCount = 4;
  ASSERT_TRUE(run.enemies.Split(source.enemyNo));

  // Looked up through the map cell, which also proves that the split entered the newcomer in the
  // map.
  const EnemyClass* half = run.enemies.FindAlive(run.map.mapArray[run.Near(2, 0)].enemyNo);
  ASSERT_TRUE(half);  // east, since the player stands to the west
  EXPECT_EQ(half->position, run.Near(2, 0));
  // Hit points are copied, not shared out: both have 37. The item is different, as the newcomer
  // must carry one with a number of its own.
  EXPECT_EQ(half->hitPoint, 37);
  EXPECT_EQ(half->poisonRateCount, 4);
  EXPECT_EQ(source.haveItemNo, carried);
  EXPECT_THAT(half->haveItemNo, Not(testing::AnyOf(0, carried)));
  EXPECT_THAT(run.TakeMessages(), ElementsAre(Message::EnemyAppearedQuietly));

  // With only the two occupied cells there is no room for a second body, so Split reports false.
  run.Floor({"@a"});
  EXPECT_FALSE(run.enemies.Split(run.PutEnemy(run.At('a')).enemyNo));
}

TEST_F(Roster, ARebornOneLooksLikeItsNewKindAndKeepsItsWounds) {
  EnemyClass& enemy = Alone("");
  enemy.hitPoint = 12;
  // With its own kind as the sole entry there is nothing to turn into. That entry stays in the
  // list below, yet the outcome is certain because it is no candidate.
  run.enemies.rebirthList = {std::to_string(enemy.excelId)};
  EXPECT_FALSE(run.enemies.Rebirth(enemy.enemyNo));
  run.enemies.rebirthList.push_back("102:2");
  ASSERT_TRUE(run.enemies.Rebirth(enemy.enemyNo));
  EXPECT_EQ(enemy.Name(), "Great Bat");
  EXPECT_EQ(enemy.walkflyType, WALKFLY::FLY);
  EXPECT_EQ(enemy.hitPoint, 12);
}

TEST_F(Roster, OnlyPlainMonstersComeOutOfRocks) {
  run.OpenRoom();
  run.enemies.rebirthList = {
      "5001", EntryOf("ROCK"), EntryOf("TRAPGOLD"), EntryOf("INVISIBLE"), EntryOf("NotRESPAWN"),
      "none"};
  // None of these six entries qualifies, including the one that is no number. That makes 104 the
  // only possible choice once it is added.
  EXPECT_FALSE(run.enemies.SpawnRock(run.Near(1, 0), 0));
  run.enemies.rebirthList.push_back("104");
  ASSERT_TRUE(run.enemies.SpawnRock(run.Near(1, 0), 0));
  EXPECT_NE(run.enemies.FindEnemyNo(104), 0);
}

TEST_F(Roster, MonstersComeBackAtTheStagesSteps) {
  const struct {
    const char* intervals;
    std::vector<int> steps;
  } cases[] = {{"3,2,...", {3, 5, 7, 9}}, {"3,2", {3, 5}}, {"3,0,...", {3}}, {"...,2", {}}};
  // Intervals add up: 3, then 2 more, gives steps 3 and 5. A closing "..." repeats the last
  // interval, giving 7 and 9; without it the list just ends. An interval of 0 stops the series,
  // and a leading "..." has nothing to repeat.
  for (const auto& c : cases) {
    run.Enter(1, 1);
    const std::string driverParam = run.map.stageData->DriverParam;
    run.map.stageData->DriverParam = std::string(R"({"respawnEnemy":")") + c.intervals + "\"}";
    std::vector<int> steps;
    for (int step = 0; step < 10; ++step) {
      run.engine.SystemData().floorStepCount = step;
      // Throws away earlier draws, so that a count above zero after the next call can only come
      // from a respawn at this step.
      run.TakeDraws();
      run.enemies.TurnRespawnStageData();
      if (run.TakeDraws() > 0) steps.push_back(step);
    }
    EXPECT_EQ(steps, c.steps) << c.intervals;
    // The stage row is changed in place and must be put back for later cases. The check above is
    // an EXPECT, so a failure does not skip this line.
    run.map.stageData->DriverParam = driverParam;
  }
}

TEST_F(Roster, ANestBreedsEveryFewTurns) {
  for (const char* nest : {"RESPAWNINFINITY:count=3&enemyset=A,NotMOVE",
                           "RESPAWNINFINITY,ROCKRESPAWNINFINITY:count=3&enemyset=A,NotMOVE"}) {
    Alone(nest, {5, 5});
    // A count of 3 breeds on the third and sixth of seven calls, hence two arrivals. The count may
    // stand on either of the two parameters.
    for (int turn = 0; turn < 7; ++turn) run.enemies.TurnRespawnRockInfinity();
    EXPECT_EQ(Count(Message::EnemyAppearedQuietly), 2) << nest;
  }
}

TEST_F(Roster, ConvenedEnemiesGatherOnTheirOwnSide) {
  const EnemyClass& near = Alone("", {3, -3});
  const EnemyClass& far = run.PutEnemy(run.Near(6, -5));
  run.enemies.ConveneEnemy(run.player.position.x, run.player.position.y, 1);
  // The first comes in along its own diagonal. The second, from the same side, ends on the
  // neighbouring cell, since (1, -1) is already held.
  EXPECT_EQ(near.position, run.Near(1, -1));
  EXPECT_EQ(far.position, run.Near(1, 0));
}

TEST_F(Roster, AWarningWakesSleepersButNotTheDormant) {
  EnemyClass& sleeper = Alone("");
  EnemyClass& dormant = run.PutEnemy(run.Near(3, 0));
  // Both get the same 127, so the different outcome rests on the kind of status and not on its
  // length.
  sleeper.deepSleepRateCount = dormant.dormantRateCount = 127;
  run.enemies.RoomWarning(run.player.inRoomNo);
  EXPECT_TRUE(sleeper.DoNotSleep());
  EXPECT_TRUE(dormant.IsDormant());
  EXPECT_EQ(Count(Message::EnemyWoke), 1);
}

// --- the sample content ---

class SampleEnemies : public EnemyTest, public testing::WithParamInterface<int> {};

// Each meets the player with a wounded friend beside it, shows all that it can, and is killed.
TEST_P(SampleEnemies, ActAndDieWithoutALogLine) {
  LogLines log;
  int met = 0;
  for (int id = GetParam(); id < GetParam() + 100; ++id) {
    const auto row = ExcelDataManager::Instance()->GetEnemyData(id);
    if (!row) continue;
    SCOPED_TRACE(id);
    ++met;
    // Set before Alone creates the enemy from this row, so that chance does not keep an attack or
    // skill from being tried.
    row->SkillAttackRate = row->EnchantAttackStatusRate = row->AttackRate = 100;
    EnemyClass& enemy = Alone(row);
    const EnemyHandle handle = enemy.Handle();
    run.PutEnemy(run.Near(2, 0), "NotMOVE").hitPoint = 50;
    run.Give("I01");
    run.player.gold = 100;
    if (row->SkillAttackCommand.starts_with('{')) {
      enemy.silence2RateCount = 0;
      // IsExecuteAttack fills in the decision, so it has to be evaluated before IsSkillJson reads
      // it.
      EXPECT_TRUE(enemy.IsExecuteAttack(false) && enemy.decision.IsSkillJson());
    }
    run.Wait(4);
    // Within four turns the enemy may have died, so it is reached through the handle and not
    // through the old reference.
    if (EnemyClass* survivor = handle.Alive()) {
      // Three quarters of the maximum must not kill, except where the parameter text is exactly
      // BOMB. The blow of 99999 then finishes whatever is left.
      survivor->AddDamage(&run.player, survivor->maxHitPoint * 3 / 4);
      EXPECT_EQ(survivor->IsDead(), row->DriverParam == "BOMB");
      survivor->AddDamage(&run.player, 99999);
    }
    run.Wait();
    EXPECT_FALSE(handle.Alive());
    EXPECT_THAT(log.Take(), IsEmpty());
  }
  // Ids without a row are skipped, so this guards against a hundred that is entirely empty and
  // would pass unnoticed.
  EXPECT_GT(met, 0);
}
INSTANTIATE_TEST_SUITE_P(ByHundreds, SampleEnemies, testing::Values(100, 200, 300, 5000));

TEST_F(Roster, ACaveJellyDividesWhenStruck) {
  const auto jelly = ExcelDataManager::Instance()->GetEnemyData(101)->UpdateMagnification("5");
  Alone(jelly);
  // Alone places the enemy one cell to the east by default, which is where this blow lands.
  run.Attack(DIRECTION::EAST);
  EXPECT_EQ(run.enemies.actionList.size(), 2);
}

}  // namespace
}  // namespace RogueLib
