/*
 * Covers what happens to an enemy from outside: strikes, statuses, explosions, thrown items,
 * teleports, swaps and death. WasAttacked runs a whole strike with its rolls, AddDamaged and
 * AddDamage apply a given effect directly, and run.Attack lets the player strike so that the enemy
 * can answer in the same turn. Several tests count defeats, draws or occupied cells, because an
 * event handled twice or a stale entry on the map would otherwise go unnoticed.
 */
#include "tests/dungeon/enemy/EnemyTest.h"

namespace RogueLib {
namespace {

class EnemyReactions : public EnemyTest {
 protected:
  // 500 is far above the 100 hit points the enemies start with, so whatever the blast reaches
  // dies, its centre included.
  static constexpr char kBlast[] =
      R"({"scope":"around","range":1,"center":true,"special":{"type":"explosion","amount":500}})";

  void Carry(EnemyClass& enemy) {
    EnemyManager::SetEnemydropItemCommonProcessing(enemy, "I01,999");
  }
};

TEST_F(EnemyReactions, TheFirstStrikeOnlyUnmasksFalseGold) {
  EnemyClass& enemy = Alone("TRAPGOLD");
  EXPECT_FALSE(run.enemies.IsAutoTargetReady(enemy.enemyNo));
  // The strike is spent on the disguise: no damage, just a message. Only the second one hurts.
  EXPECT_FALSE(enemy.WasAttacked(true));
  EXPECT_THAT(run.TakeMessages(), ElementsAre(Message::MimicBumped));
  EXPECT_EQ(enemy.hitPoint, 100);
  EXPECT_TRUE(enemy.WasAttacked(true));
  EXPECT_LT(enemy.hitPoint, 100);
}

TEST_F(EnemyReactions, AStrikeBreaksOnlyALastingSleep) {
  // 127 is the code for a sleep without an end, and a strike breaks it, so the enemy hits back.
  // With 9 turns left it sleeps on.
  for (const auto& [sleep, answers] : {std::pair(127, true), std::pair(9, false)}) {
    Alone("").sleepRateCount = sleep;
    run.Attack(DIRECTION::EAST);
    EXPECT_EQ(Count(Message::EnemyHit), answers);
  }
}

TEST_F(EnemyReactions, ASureHitIsUsedUpAndStillRolls) {
  EnemyClass& enemy = Alone("");
  enemy.WasAttacked(true);
  // Serves as the baseline. The blind player then needs exactly one draw more, which shows that
  // the sure hit overrides a roll rather than skipping it and so keeps the random sequence in
  // step.
  const int usualDraws = run.TakeDraws();
  run.player.blindRateCount = 9;
  run.player.nextAttackMustHit = true;
  EXPECT_TRUE(enemy.WasAttacked(true));
  EXPECT_EQ(run.TakeDraws(), usualDraws + 1);
  EXPECT_FALSE(run.player.nextAttackMustHit);
}

TEST_F(EnemyReactions, WhatProtectsAgainstWhat) {
  const struct {
    const char* params;
    const char* kind;
    bool isProtected;
  } cases[] = {
      {"PROTECT_SLEEP", "SLEEP", true},     {"PROTECT_SLEEP", "DEEPSLEEP", true},
      {"PROTECT_SLEEP", "POISON", false},   {"PROTECT_SLEEP:0", "SLEEP", true},
      {"PROTECT_ACID", "WEAKENDED", true},  {"PROTECT_STATUS", "POISON", true},
      {"PROTECT_STATUS", "SLOW", true},     {"PROTECT_STATUS", "SLEEP_PARALYSIS", true},
      {"PROTECT_STATUS", "HASTE", false},   {"PROTECT_ALL", "HASTE", true},
      {"PROTECT_ALL", "FIRE", false},       {"PROTECT_BOSS", "SPLIT", true},
      {"PROTECT_MISSILE", "MISSILE", true},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(Alone(c.params).IsProtected(c.kind, false), c.isProtected) << c.params << c.kind;
    // Protection announces itself with exactly one message; without protection there is none. A
    // parameter of 0, as in PROTECT_SLEEP:0, protects just as one without a number does, and
    // doesn't roll.
    EXPECT_EQ(run.TakeMessages().size(), c.isProtected);
    EXPECT_EQ(run.TakeDraws(), 0);
  }
  Alone("PROTECT_SLEEP:1,PROTECT_ALL:1").IsProtected("SLEEP", false);
  EXPECT_EQ(run.TakeDraws(), 3);  // as it is named, then by the table

  EnemyClass& invincible = Alone("");
  invincible.UpdateInvincible(5);
  EXPECT_TRUE(invincible.IsProtected("FIRE", false));
  // Being invincible wards off harm such as fire, but doesn't stop a teleport.
  EXPECT_FALSE(invincible.IsProtected("TELEPORT", false));
}

TEST_F(EnemyReactions, StatusesTakeNoHitPointsAndSomeDamageCannotKill) {
  EnemyClass& enemy = Alone("");
  // For a status the last argument is its length. The 50 points of damage are ignored, and the
  // result is false.
  EXPECT_FALSE(enemy.AddDamaged(Kind::CONFUSE, DamageInfo(50), 6));
  EXPECT_EQ(enemy.confuseRateCount, 6);
  // The false inside DamageInfo marks damage that may not kill: 500 points leave 1 hit point and
  // count as no overkill.
  EXPECT_TRUE(enemy.AddDamaged(Kind::FIRE, DamageInfo(500, 1, Kind::FIRE, false), 0));
  EXPECT_EQ(enemy.hitPoint, 1);
  EXPECT_EQ(run.player.overkillCount, 0);

  // Only the maximum is raised; the hit points are still 1. The damage just fits an int, but twice
  // as much would not, so careless scaling would wrap here.
  enemy.maxHitPoint = 1000000000;
  enemy.AddDamaged(Kind::NONE, DamageInfo(1.9e9f), 0);
  EXPECT_EQ(run.player.overkillCount, 9);
}

TEST_F(EnemyReactions, AHitChangesItsMind) {
  EnemyClass& timid = Alone("ATTACKESCAPE");
  run.Attack(DIRECTION::EAST);
  EXPECT_TRUE(timid.IsEscapePlayer);
  EXPECT_EQ(Count(Message::EnemyHit), 0);

  EnemyClass& peaceful = Alone("ATTACKANGER,MOVERANDOM,FLY");
  run.Attack(DIRECTION::EAST);
  // A blow uses up ATTACKANGER and the wandering that goes with it, while unrelated parameters
  // such as FLY remain.
  EXPECT_EQ(peaceful.DriverParamToString(), "FLY");
  EXPECT_EQ(Count(Message::EnemyHit), 1);
}

TEST_F(EnemyReactions, ABombFallsDormantThenGoesOffAndDiesOnce) {
  EnemyClass& bomb = Alone(WithSkill("BOMB", kBlast), {4, 0});
  bomb.AddDamage(&run.player, 50);
  EXPECT_TRUE(bomb.IsDormant());
  // Drops the messages of the first hit, so that the count below covers only the explosion.
  run.TakeMessages();
  // 20 points couldn't finish off the 50 that are left; the bomb dies because it goes off. Its own
  // blast reaches it too, yet there may be only one defeat and nothing left waiting in the action
  // list.
  bomb.AddDamage(&run.player, 20);
  EXPECT_TRUE(bomb.IsDead());
  EXPECT_EQ(Count(Message::EnemyDefeated), 1);
  EXPECT_THAT(run.enemies.actionList, IsEmpty());
}

TEST_F(EnemyReactions, OneThatIsBlownUpDoesNotAlsoDestroyItself) {
  EnemyClass& bomb = Alone(WithSkill("BOMB", kBlast), {4, 0});
  bomb.excelEnemyData->SkillAttackCommand.clear();
  bomb.hitPoint = 10;
  run.PutEnemy(run.Near(5, 0), "SUICIDE:turn=1");
  run.Wait();
  // One defeat for each of the two; a third would mean that one of them had died twice.
  EXPECT_EQ(Count(Message::EnemyDefeated), 2);
}

TEST_F(EnemyReactions, TheBombSkillKillsBurnsAndSparesThePlayersLastPoint) {
  EnemyClass& bomb = Alone("");
  run.player.hitPoint = 5;
  // Two cells from the bomb and within the blast; the other enemy, three cells away, is out of
  // reach.
  const EnemyClass& near = run.PutEnemy(run.Near(3, 2));
  const EnemyClass& far = run.PutEnemy(run.Near(4, 0));
  run.content->NewItem("BOX", "folder");
  const int boxNo = run.PutItem(run.Near(2, 0), "BOX").itemNo;
  // Puts the item into the box: it gets the box as its parent and is then taken off the map cell.
  // It has no place of its own in the blast, so it can only burn together with the box.
  run.PutItem(run.Near(7, 7), "I01").parentNo = boxNo;
  run.map.clearItem(run.Near(7, 7).x, run.Near(7, 7).y);

  ASSERT_TRUE(bomb.SkillBombExplosion());
  EXPECT_TRUE(bomb.IsDead() && near.IsDead());
  EXPECT_EQ(far.hitPoint, 100);
  EXPECT_EQ(run.player.hitPoint, 1);
  // Two enemies die, but the bomb itself isn't counted as the player's kill.
  EXPECT_EQ(run.player.countKilledEnemy, 1);
  EXPECT_THAT(run.map.itemDict, IsEmpty());
}

TEST_F(EnemyReactions, TheSleepBombSparesItsBearer) {
  EnemyClass& bomb = Alone("");
  const EnemyClass& other = run.PutEnemy(run.Near(3, 0));
  bomb.SkillSleepBombExplosion();
  EXPECT_TRUE(bomb.DoNotSleep());
  EXPECT_EQ(other.sleepRateCount, 6);
  EXPECT_TRUE(run.player.IsSleep());
}

TEST_F(EnemyReactions, AThrownContainerHitsWithAllThatIsInIt) {
  ItemData box, own, other;
  box.excelId = run.content
                    ->NewItem("box", "folder", R"({"type":"folder","property":{"tag":"t"},
      "action":{"throw_hit":{"damage":{"val":1},"child_enable":true,"child_damage_val":10}}})")
                    .Id;
  own.excelId =
      run.content
          ->NewItem(
              "own", "potion",
              R"({"action":{"throw_hit":{"damage":{"val":2,"folder":{"tag":"t","val":30}}}}})")
          .Id;
  other.excelId = run.content->NewItem("other").Id;
  const ItemData* items[] = {&box, &own, &other};
  EnemyClass& enemy = Alone("");
  // The box does 1. The item with a folder entry for the box's tag does 30 in place of its own 2,
  // and the one without any entry does the 10 that the box sets for its contents: 41 in all.
  enemy.WasAttackedEatItem(items, box, true, 1);
  EXPECT_EQ(enemy.hitPoint, 100 - 1 - 30 - 10);
}

TEST_F(EnemyReactions, TeleportsPreferAnotherRoomAndRespectTheBosss) {
  for (const bool isWithBoss : {false, true}) {
    run.Floor({"@a.b+,,+..."});
    EnemyClass& enemy = run.PutEnemy(run.At('a'));
    run.map.mapArray[run.At('a')].isBossHouseBit = isWithBoss;
    enemy.Teleport(true, false);
    EXPECT_NE(enemy.position, run.At('a'));
    // Normally the enemy lands in the other room; when its cell belongs to the boss's house, it
    // stays in the room it was in.
    EXPECT_EQ(enemy.inRoomNo == run.player.inRoomNo, isWithBoss);
    EXPECT_EQ(run.map.mapArray[enemy.position].enemyNo, enemy.enemyNo);
  }
  // No free cell is left, so the teleport fails with a message instead of looking forever.
  run.Floor({"@a"});
  run.PutEnemy(run.At('a')).Teleport(true, false);
  EXPECT_THAT(run.TakeMessages(), ElementsAre(Message::WarpFailed));
}

TEST_F(EnemyReactions, AfterASwapEachCellNamesWhoStandsThere) {
  for (const bool isOverWater : {false, true}) {
    run.Floor({"@.~.a.", "..b..."});
    // Over water only the flier can stand on the starting cell, so the walker it swaps with has to
    // end up somewhere else.
    const POINT start = isOverWater ? run.Near(2, 0) : run.At('b');
    EnemyClass& user = run.PutEnemy(start, "FLY");
    EnemyClass& other = run.PutEnemy(run.At('a'));
    user.SwapEnemyEnemy(other.enemyNo);
    EXPECT_EQ(user.position, run.At('a'));
    EXPECT_EQ(other.position == start, !isOverWater);
    for (const EnemyClass* enemy : {&user, &other}) {
      EXPECT_EQ(run.map.mapArray[enemy->position].enemyNo, enemy->enemyNo);
    }
    // The map has 42 by 68 cells, and all but two must be empty; a cell still naming somebody who
    // has left would lower the count.
    EXPECT_EQ(std::ranges::count(run.map.mapArray, 0, &MAP::FLOOR::enemyNo), 42 * 68 - 2);
  }
}

TEST_F(EnemyReactions, WhatADeadOneCarriedIsPutDownOrGivenUp) {
  for (const bool isCellTaken : {false, true}) {
    EnemyClass& enemy = Alone("");
    Carry(enemy);
    if (isCellTaken) run.PutItem(enemy.position, "I02");
    enemy.Die();
    // One item in either case: a cell holds a single item, so if it is taken, the carried one is
    // given up and the one lying there stays.
    ASSERT_EQ(run.map.itemDict.size(), 1);
    EXPECT_EQ(run.map.getItemData(enemy.position.x, enemy.position.y)->excelId,
              TestContent::Item(isCellTaken ? "I02" : "I01").Id);
  }
}

TEST_F(EnemyReactions, LastWordsAreSaidOnceAndSurviveASave) {
  EnemyClass& enemy = Alone("Message:Destroy=E111&Die=E53");
  enemy.DieMessage();
  EXPECT_THAT(run.TakeCommands().back().dataJson, testing::HasSubstr("E53"));
  // The first call used up the line, so the second sends nothing.
  enemy.DieMessage();
  EXPECT_THAT(run.TakeCommands(), IsEmpty());

  EXPECT_FALSE(enemy.IsFindSerifOneShot("Boss:a,b"));
  // Sets the enemy up again from its own parameter text, as loading a save would. The mark that
  // the line was spoken must therefore be part of that text.
  enemy.SetEnemyCommonProcessing(nullptr, enemy.DriverParamToString(), false, false);
  EXPECT_TRUE(enemy.IsFindSerifOneShot("Boss:a,b"));
  EXPECT_FALSE(enemy.IsFindSerifOneShot("Boss:c"));
}

}  // namespace
}  // namespace RogueLib
