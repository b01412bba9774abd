/*
 * Covers an enemy's attack from the decision to the outcome: what it chooses, whether the blow or
 * skill lands, and what the player loses. IsExecuteAttack only decides and leaves its choice in
 * the enemy's decision, TryAttack decides and acts, and run.Wait plays whole turns for all
 * enemies. Results are read from the player's state and from the messages, commands and random
 * draws that the run has collected.
 */
#include "account/MonsterVorn.h"
#include "foundation/Configure.h"
#include "masterdata/tables/vorn/PassiveSkill.h"
#include "tests/dungeon/enemy/EnemyTest.h"
#include "tests/support/Expect.h"

namespace RogueLib {
namespace {

class EnemyAttacks : public EnemyTest {
 protected:
  // Flies straight and reaches 3 cells, so the decision table expects it at distance 3 and nothing
  // at 4.
  static constexpr char kBolt[] =
      R"({"scope":"straight","range":3,"special":{"type":"attack","amount":7}})";

  // Measures from full hit points, so it gives a single attack's damage only if the player began
  // that attack unhurt.
  int Lost() const { return run.player.maxHitPoint - run.player.hitPoint; }
};

// Each row places a lone enemy at the given distance along the x axis and asks for its decision
// without carrying it out. A counterattack is a separate case, because some parameters permit a
// blow only then, or forbid it even then.
TEST_F(EnemyAttacks, WhatItDecidesOn) {
  const struct {
    const char* params;
    const char* skill;
    int distance;
    bool isCounter;
    const char* decided;  // a skill, "blow", or nothing
  } cases[] = {
      {"", "", 1, false, "blow"},
      {"", "", 2, false, ""},
      {"NotATTACK", "", 1, false, ""},
      {"NotDIRECTION", "", 1, false, ""},
      {"TRAPGOLD", "", 1, false, ""},
      {"ESCAPE", "", 1, true, ""},
      {"ESCAPE,MOVEGOLD", kBolt, 1, false, "blow"},
      {"ATTACKANGER", "", 1, false, ""},
      {"ATTACKANGER", "", 1, true, "blow"},
      {"OnlyCOUNTERATTACK", "", 1, false, ""},
      {"OnlyCOUNTERATTACK", "", 1, true, "blow"},
      {"", kBolt, 3, false, kBolt},
      {"", kBolt, 4, false, ""},
      {"FIX_DIR_SATTACK:28", kBolt, 3, false, ""},
      {"SILENCE2:s=5", kBolt, 1, false, "blow"},
      {"NotSKILLDIRECTATTACK", kBolt, 1, false, "blow"},
      {"SKILL_PLAYER_AROUND:2", kBolt, 2, false, kBolt},
      {"SKILL_PLAYER_AROUND:2", kBolt, 3, false, ""},
      {"DRAGON", "DRAGONBLESS,5", 5, false, "DRAGON"},
      {"ARCHER", "SHOTARROW,5", 6, false, ""},
      {"", "SLEEP,3", 1, false, "SLEEP,3"},
      {"", "SLEEP,3", 2, false, ""},
      {"SUICIDE:turn=1", "", 6, false, "SUICIDE"},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(&c - cases);
    EnemyClass& enemy = Alone(WithSkill(c.params, c.skill), {c.distance, 0});
    std::string decided;
    if (enemy.IsExecuteAttack(c.isCounter)) {
      // A decision to attack with no skill command in it is a plain blow.
      decided = enemy.decision.bootSkillCommand.empty() ? "blow" : enemy.decision.bootSkillCommand;
    }
    EXPECT_EQ(decided, c.decided);
    // Deciding must not use up random numbers, or merely asking would change the rest of the run.
    EXPECT_EQ(run.TakeDraws(), 0);
  }
}

// The decision passes over the enemy standing in the line of fire, but the bolt, which doesn't
// pierce, stops at that enemy and never reaches the player. With NotPIERCE the shooter takes the
// obstacle into account and holds its fire.
TEST_F(EnemyAttacks, ItHopesToPierceButShootsAsWritten) {
  EnemyClass& shooter = Alone(WithSkill("", kBolt), {3, 0});
  const EnemyClass& between = run.PutEnemy(run.Near(2, 0), "NotMOVE");
  ASSERT_TRUE(shooter.TryAttack(false));
  EXPECT_LT(between.hitPoint, between.maxHitPoint);
  EXPECT_EQ(Lost(), 0);
  shooter.AddDriverParam("NotPIERCE");
  shooter.turnCounter = 1;
  EXPECT_FALSE(shooter.IsExecuteAttack(false));
}

TEST_F(EnemyAttacks, ASkillThatDoesNotComeLeavesTheBlowOrTheStep) {
  for (const int distance : {1, 3}) {
    // The skill's chance is so low that its roll fails here. Next to the player the enemy falls
    // back on a blow; from 3 cells away it has no attack left, and TryAttack returns false so that
    // it can move.
    EnemyClass& enemy = Alone(WithSkill("", kBolt, 1), {distance, 0});
    EXPECT_EQ(enemy.TryAttack(false), distance == 1);
    EXPECT_EQ(Count(Message::EnemyHit), distance == 1);
    EXPECT_EQ(run.TakeDraws(), distance == 1 ? 2 : 1);  // the skill's roll, the blow's spread
  }
}

TEST_F(EnemyAttacks, ABrokenSkillIsLoggedAndTheTurnGoesOn) {
  // One command isn't valid JSON, the other parses but names an unknown scope. Either way the
  // enemy still lands its blow in both turns.
  for (const char* skill : {"{broken", R"({"scope":"stright","special":{"type":"attack"}})"}) {
    ExpectErrors errors;
    LogLines log;
    Alone(WithSkill("USE_ENCHANT", skill));
    run.Wait(2);
    EXPECT_EQ(Count(Message::EnemyHit), 2);
    EXPECT_THAT(log.Take(), Not(IsEmpty()));
  }
}

TEST_F(EnemyAttacks, AllAttackBeforeAnyMovesAndBossesFirst) {
  EnemyClass& walker = Alone("", {4, 0});
  const EnemyClass& minion = run.PutEnemy(run.Near(0, 1));
  const auto row = run.content->NewEnemy();
  // Nothing but this id sets the row apart from a fresh one. The boss is also placed last, so that
  // coming first can't be due to the order of placement.
  row->Id = 5999;
  const EnemyClass& boss = run.PutEnemy(run.Near(-1, 0), row);
  run.Wait();
  std::vector<int> order;
  for (const COMMAND::DATA& command : run.TakeCommands()) {
    // Keeps only hits and enemy moves; the order of the commands is the order in which the enemies
    // acted.
    if (command.message() == Message::EnemyHit || command.action == COMMAND::ACTION::MOVEENEMY) {
      order.push_back(command.targetNo);
    }
  }
  EXPECT_THAT(order, ElementsAre(boss.enemyNo, minion.enemyNo, walker.enemyNo));
}

TEST_F(EnemyAttacks, TheSecondBlowNeedsThePlayerInPlace) {
  Alone("DOUBLEATTACK").TryAttack(false);
  EXPECT_EQ(Count(Message::EnemyHit), 2);
  // The skill that goes with the first blow throws the player 2 cells back, so the second blow
  // finds nobody in reach.
  Alone(WithSkill("DOUBLEATTACK,USE_ENCHANT,NotSKILLDIRECTATTACK",
                  R"({"scope":"straight","range":1,"special":{"type":"blowback","len":2}})"))
      .TryAttack(false);
  EXPECT_EQ(Count(Message::EnemyHit), 1);
}

TEST_F(EnemyAttacks, PowerCountsBeforeWeakness) {
  // Fixing the damage takes the random spread out of the blow, so the loss depends only on the two
  // statuses and the order in which they are applied.
  Configure::Parse("Game.DebugFixEnemyDamage=9");
  EnemyClass& enemy = Alone("");
  enemy.UpdatePowerUp(5, 0);
  enemy.UpdateWeakened(5);
  enemy.TryAttack(false);
  Configure::Parse("Game.DebugFixEnemyDamage=0");
  EXPECT_EQ(Lost(), 5);
}

// Over 4 turns the enchantment comes twice, since e=2 makes it rest in between. That rest is kept
// apart from the silence status, which stays off.
TEST_F(EnemyAttacks, AnEnchantmentRestsForAsLongAsItsParameterSays) {
  EnemyClass& enemy = Alone(WithSkill("USE_ENCHANT,NotSKILLDIRECTATTACK,SILENCE2:e=2", "BLIND,9"));
  run.Wait(4);
  EXPECT_EQ(Count(Message::EnemyEnchantAttack), 2);
  EXPECT_TRUE(run.player.IsBlind());
  EXPECT_FALSE(enemy.IsSilenced());
}

TEST_F(EnemyAttacks, AVornSavesThePlayerOnlyBelowItsShare) {
  const auto vorn = TestContent::PlainVorn();
  vorn->PSkill = std::make_shared<Master::PassiveSkill>();
  vorn->PSkill->Param = "EMERGENCY:30:100";
  TestContent::SetParty({vorn});
  // The limit is strict: at exactly 1500 hit points the blow lands, at 1499 it misses.
  for (const auto& [hitPoints, outcome] :
       {std::pair(1500, Message::EnemyHit), std::pair(1499, Message::EnemyMissed)}) {
    EnemyClass& enemy = Alone("");
    run.player.hitPoint = hitPoints;
    enemy.TryAttack(false);
    EXPECT_THAT(run.TakeMessages(), Contains(outcome));
  }
}

TEST_F(EnemyAttacks, BreathAndArrowsHitFromAfar) {
  Alone(WithSkill("DRAGON", "DRAGONBLESS,100"), {4, 4}).TryAttack(false);
  // The breath's 100 may vary by a tenth either way.
  EXPECT_THAT(Lost(), testing::AllOf(testing::Ge(90), testing::Le(110)));
  Alone("").TryAttack(false);
  const int blow = Lost();
  Alone(WithSkill("ARCHER", "SHOTARROW,300"), {0, 5}).TryAttack(false);
  // 300 means 300 percent of a plain blow, so the blow measured just before serves as the
  // yardstick; the tolerance absorbs rounding.
  EXPECT_NEAR(Lost(), 3 * blow, 2);
}

// The loot must lie where the thief last stood, with the thief no longer holding it and its cell
// free again. The enemy object stays readable after the thief has gone.
TEST_F(EnemyAttacks, AThiefVanishesAndPutsItsLootDown) {
  EnemyClass& thief = Alone("STEALITEM");
  const int code = TestContent::Item("I01").Id;
  run.Give("I01");
  ASSERT_TRUE(thief.SkillStealItem(""));
  EXPECT_EQ(run.playerManager.GetItemNum(), 0);
  EXPECT_EQ(thief.haveItemNo, 0);
  ASSERT_EQ(run.map.itemDict.size(), 1);
  EXPECT_EQ(run.map.getItemData(thief.position.x, thief.position.y)->excelId, code);
  EXPECT_EQ(run.map.mapArray[run.Near(1, 0)].enemyNo, 0);
}

TEST_F(EnemyAttacks, AGoldThiefTakesWhatItsSkillSays) {
  Alone(WithSkill("STEALGOLD", "STEALGOLD,300"));
  run.player.gold = 1000;
  // A theft need not succeed at the first try, so the loop waits for the gold to change, for 20
  // turns at most.
  for (int turn = 0; turn < 20 && run.player.gold == 1000; ++turn) run.Wait();
  EXPECT_THAT(run.TakeMessages(), Contains(Message::GoldStolen));
  EXPECT_LT(run.player.gold, 1000);
}

}  // namespace
}  // namespace RogueLib
