/*
 * Checks what follows when an enemy dies: the rewards, the loot, skills that answer the kill, and
 * the kill, brave and burst chains that grow from it. Most tests put a victim beside the player,
 * kill it and read his counters and the messages. Kills within one turn build on each other until
 * run.Wait lets the turn end, so where a test waits is part of what it checks.
 */
#include "tests/dungeon/player/PlayerTest.h"

namespace RogueLib {
namespace {

class Kills : public PlayerTest {
 protected:
  // The item goes through the player's bag and is then turned into an enemy's item, so the bag
  // needs room for it at this moment.
  EnemyClass& Carrier(const POINT& cell, const std::string& code, int count) {
    EnemyClass& enemy = PutVictim(cell);
    enemy.haveItemNo = m.ChangeBagToEnemyItem(Carry(code, count));
    return enemy;
  }
  static Vorn Bursting(Vorn vorn, int cost) {
    vorn->Template->BurstCost = cost;
    vorn->Template->BurstHpRate = 200;
    return vorn;
  }
};

TEST_F(Kills, PayExperienceGoldAndVornsOnce) {
  using enum Message;
  // NotREWORD pays the same 7 as a plain enemy but tells neither of experience nor of gold. ROCK
  // pays nothing, yet still counts for the kill bonus and the brave chain.
  const std::tuple<const char*, int, std::vector<Message>> cases[] = {
      {"",
       7,
       {EnemyDefeated, ExperienceGained, GoldEarned, StatusChanged, VornObtained, StatusChanged,
        KillBonus}},
      {"NotREWORD", 7, {EnemyDefeated, StatusChanged, VornObtained, StatusChanged, KillBonus}},
      {"ROCK", 0, {RockBroken, KillBonus}}};
  for (const auto& [driverParam, gain, told] : cases) {
    Begin();
    EnemyClass& enemy = PutVictim(run.Near(1, 0), driverParam);
    enemy.haveExperience = enemy.gold = 7;
    enemy.haveVornNo = 101;
    Kill(enemy);
    Kill(enemy);
    EXPECT_EQ(Told(), told) << driverParam;
    EXPECT_EQ(player.experience, gain);
    EXPECT_EQ(player.gold, gain);
    EXPECT_EQ(player.getVorns.size(), gain ? 1u : 0u);
    EXPECT_EQ(player.braveChainCount, 1);
  }
}

TEST_F(Kills, ASkillThatKillsAgainIsBookedInsideTheFirst) {
  Begin({On("on_kill", R"({"scope":"around","range":1,"special":{"type":"attack","amount":50}})"),
         With("DRAIN", "KILLDRAIN", 10)});
  // The first kill sets off a blow of 50 around him, which kills the other two before the first is
  // finished. Each kill drains 10, so 100 goes to 110 and 120, and the third finds him at full
  // health.
  player.hitPoint = 100;
  PutVictim(run.Near(-1, 0));
  PutVictim(run.Near(0, 1));
  Kill(PutVictim(run.Near(1, 0)));
  EXPECT_EQ(player.countKilledEnemy, 3);
  EXPECT_EQ(player.killChainCount, 3);
  EXPECT_EQ(player.hitPoint, 120);
  EXPECT_EQ(TimesTold(Message::HealedByKill), 2) << "none at full health";
}

TEST_F(Kills, ChainsRaiseTheBurstPointsUntilATurnWithoutOne) {
  // Each kill in the chain adds half: the second gives 7 * 1.5 = 10.5, cut to 10. From the
  // twentieth on the factor stays at 10.5, so 73.5 becomes 73, and the number shown stops at 999.
  for (const auto [before, shown, points] :
       {std::array{0, 100, 7}, {1, 150, 10}, {19, 999, 73}, {24, 999, 73}}) {
    player.killChainCount = before;
    player.equippedVorns[0].burstPoint = 0;
    m.calcKillBonus(7);
    EXPECT_EQ(Last(Message::KillBonus).eventNo, shown);
    EXPECT_EQ(player.equippedVorns[0].burstPoint, points);
  }
  run.Wait();
  EXPECT_EQ(player.killChainCount, 0);
  EXPECT_EQ(player.countMaxCombo, 25);
}

TEST_F(Kills, LootThatDoesNotFitFallsOnTheNearestFreeCell) {
  TestContent::Item("R01").MergeCount = 5;
  run.Floor({"@.atb"});
  EnemyClass& enemy = Carrier(run.At('t'), "R01", 4);
  Carry("R01", 4);
  FillBag();
  run.PutItem(run.At('t'), "I02");
  run.PutItem(run.At('b'), "I02");
  // One of the four R01 fills the stack in the bag from 4 to 5. The other three cannot lie on t or
  // b, where an I02 is, and land on a.
  Kill(enemy);
  EXPECT_THAT(Bag(), testing::StartsWith("R01*5 "));
  EXPECT_EQ(LyingOn(run.At('a')), "R01*3");

  run.Floor({"@a"});
  EnemyClass& cornered = Carrier(run.At('a'), "B01", 4);
  player.arrow = 99;
  run.PutTrap(run.At('a'), 1);
  run.PutTrap(run.At('@'), 1);
  // Both cells of this floor hold a trap, so the loot has nowhere to lie and is lost.
  Kill(cornered);
  EXPECT_THAT(run.map.itemDict, IsEmpty());
}

TEST_F(Kills, AnEnemyMayUseItsSkillAsItFalls) {
  for (const int silence : {0, 5}) {
    Begin();
    EnemyClass& enemy = PutVictim(run.Near(1, 0), "SKILL_ON_DIE");
    enemy.excelEnemyData->EnchantAttackStatusRate = 100;
    enemy.excelEnemyData->EnchantAttackCommand =
        R"({"scope":"around","range":1,"special":{"type":"attack","amount":10}})";
    enemy.silenceRateCount = silence;
    Kill(enemy);
    EXPECT_EQ(player.hitPoint, silence ? 120 : 110);
  }
}

TEST_F(Kills, TheBraveChainFallsUnlessSomethingHoldsIt) {
  const std::string holds = R"({"type":"value","pow":100})";
  const std::tuple<Vorn, bool, int, int> cases[] = {{TestContent::PlainVorn(), true, 0, 1},
                                                    {TestContent::PlainVorn(), true, 9, 3},
                                                    {On("on_brave_down", holds), true, 0, 3},
                                                    {On("on_brave_down", holds), false, 0, 1}};
  for (const auto& [vorn, isInOpen, keepBrave, after] : cases) {
    Begin({vorn});
    if (!isInOpen) run.MovePlayer(TestRun::kCorner);
    player.keepBraveRateCount = keepBrave;
    m.AddBraveChain(7);
    run.Wait(3);
    EXPECT_EQ(player.braveChainCount, after) << isInOpen << keepBrave;
  }
}

TEST_F(Kills, BraveSkillsFollowOneKillInATurn) {
  const Vorn vorn = On("on_brave_chain", Feeds(10, R"("need_brave":2,)"));
  // The same skill is there twice, as skill and as soul, hence two messages. They come with the
  // kill that brings the chain to 2 and not again with the third in that turn.
  vorn->CustomSouls = {vorn->PSkill};
  Begin({vorn});
  for (const int times : {0, 2, 0}) {
    Kill(PutVictim(run.Near(1, 0)));
    EXPECT_EQ(TimesTold(Message::BraveSkillReady), times);
  }
}

TEST_F(Kills, AZoneSoulStrikesEachEnemyOnceInATurn) {
  Begin({On("on_brave_zone",
            R"({"scope":"around","range":2,"special":{"type":"attack","amount":5}})")});
  EnemyClass &one = PutVictim(run.Near(1, 0)), &other = PutVictim(run.Near(-2, 2));
  one.hitPoint = other.hitPoint = 50;
  run.Wait();
  EXPECT_EQ(one.hitPoint, 45);
  EXPECT_EQ(other.hitPoint, 45);
  EXPECT_EQ(TimesTold(Message::ZoneSoulInvoked), 1);
}

TEST_F(Kills, BurstsComeInTheOrderOfTheSlotsAndSetOffAllRecoveries) {
  Begin({Bursting(With("STATUS", "ATTACK", 3), 10),
         Bursting(With("BURST", "BURSTHP:PROTECT", 1), 10),
         Bursting(With("BURST", "BURSTHP:POWERUP:5", 10), 10)});
  // The first slot takes 10 of the 24 points and bursts, and 14 pass to the second. That burst
  // sets off the recoveries of the two vorns that have not burst: 120 + 1 + 10 = 131. POWERUP:5
  // takes hold, whereas PROTECT without a number does nothing.
  m.AddBurstPoint(24);
  const auto& slots = player.equippedVorns;
  EXPECT_TRUE(slots[0].bursted && !slots[1].bursted);
  EXPECT_EQ(slots[1].burstPoint, 14);
  EXPECT_EQ(player.maxHitPoint, 160);
  EXPECT_EQ(player.hitPoint, 131);
  EXPECT_TRUE(player.IsPowerUp() && !player.IsProtect());
  EXPECT_EQ(player.adjust.attack, 6);

  m.AddBurstPoint(1000);
  EnemyClass& enemy = PutVictim(run.Near(1, 0));
  enemy.haveExperience = 7;
  Kill(enemy);
  EXPECT_EQ(player.experience, 10);
}

}  // namespace
}  // namespace RogueLib
