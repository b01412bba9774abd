/*
 * Plays tower battles, mostly against a boss split into three parts, and checks the commands they
 * emit and the state they leave. A test fills match, calls battle.SetUp(), then either runs
 * battle.Play() or sets member fields by hand. Numbers go to party 1 first, then to the boss's
 * parts, then to a friend: with one vorn of one's own the parts are 2 to 4 and the friend is 5.
 * Settings given to Configure::Parse outlive the battle, so some tests switch theirs off again at
 * the end.
 */
#include "masterdata/tables/vorn/StackItemTemplate.h"
#include "partybattle/battle/PartyBattlePort.h"
#include "tests/partybattle/battle/support/BattleTest.h"

namespace RogueLib {
namespace {

class Tower : public BattleTest {
 protected:
  // Hands the item straight to party 1 of the current battle, so SetUp() has to come first.
  // Nothing here asks whether the item may be used.
  void Use(const char* special, int param) {
    UserRecords::StackItem item;
    item.Template = std::make_shared<Master::StackItemTemplate>();
    item.Template->Special = special;
    item.Template->Param = param;
    battle.Party(1).UseItem(item);
  }
};

TEST_F(Tower, ASkillThatFellsTheBossOpensOneOverKillTurn) {
  Configure::Parse("SoloDuel.SkillFeverForceAllCombo=true");
  match.parties[0] = {TestBattle::WithSkill(Idler(), 1, 500), Idler(),
                      TestBattle::WithSkill(Idler(), 9, 5)};
  // Poison leaves the living one hit point; a ghost must not get it back.
  match.parties[0][2]->PvpSkill->Param =
      R"({"provided":[{}],"scope":"room","target":"pvp_enemy","special":{"type":"poison"}})";
  battle.MeetSplitBoss(50);
  battle.SetUp();
  const auto commands = battle.Play();
  Configure::Parse("SoloDuel.SkillFeverForceAllCombo=false");

  EXPECT_THAT(TargetsOf(commands, Message::SkillFinish), ElementsAre(4));
  EXPECT_EQ(TargetsOf(commands, Message::OverKillTurn).size(), 1);
  // Number 1 fires once to empty the boss and once more in the extra turn. Number 3 needs a charge
  // of 9 and the battle stops at turn 2, so only the forced combo can bring it in.
  EXPECT_THAT(TargetsOf(commands, Message::AssistEntered), ElementsAre(1, 1, 3));
  EXPECT_THAT(TargetsOf(commands, Message::EnemyDefeated), ElementsAre(4));
  // Next to last means that the defeat is held back until the over-kill turn is through, not
  // reported at the blow that emptied the boss.
  EXPECT_EQ(commands[commands.size() - 2].message(), Message::EnemyDefeated);
  EXPECT_EQ(pvp.rule->nowTurn, 2);
}

// The content's server sets this for every game.
TEST_F(Tower, ALastBlowOnAPartFellsTheWholeBoss) {
  Configure::Parse("QT-3334=true");
  const TestBattle::Vorn striker = battle.NewVorn("NotMOVE");
  Master::Enemy& row = TestBattle::Row(*striker);
  row.SkillAttackRate = 100;
  row.SkillAttackCommand =
      R"({"scope":"straight","range":3,"target":"pvp_enemy","special":{"type":"attack","amount":500}})";
  match.parties[0] = {striker};
  battle.MeetSplitBoss(50);
  battle.SetUp();
  // Members have cells only after SetUp(). The striker is put beside 3, a child part; 500 against
  // 50 empties it, yet the defeat is reported for 2, the owner.
  LineUp({1, 3});
  EXPECT_THAT(TargetsOf(battle.Play(), Message::EnemyDefeated), ElementsAre(2));
  Configure::Parse("QT-3334=false");
}

TEST_F(Tower, InADuelTheSameSkillJustKills) {
  match.parties = {{{TestBattle::WithSkill(Idler(), 1, 500)}, {Idler()}}};
  battle.SetUp();
  const auto commands = battle.Play();
  EXPECT_THAT(TargetsOf(commands, Message::SkillFinish), IsEmpty());
  EXPECT_THAT(TargetsOf(commands, Message::EnemyDefeated), ElementsAre(2));
}

TEST_F(Tower, WithoutABigBossTheOwnerBecomesTheGhost) {
  match.parties[0] = {Idler()};
  battle.MeetSplitBoss(50);
  battle.SetUp();
  battle.Member(2).RemoveDriverParam("BIGBOSS");
  // No skill is played here, so the flag is set by hand. The 99 points then hit child part 4,
  // which has 50, and it is owner 2 that turns into the ghost.
  pvp.IsUsedPvpSkill = true;
  battle.Member(4).AddDamage(&battle.Member(1), 99);
  EXPECT_EQ(pvp.TargetEnemyNo, 2);
  EXPECT_TRUE(battle.Member(2).IsGhost);
}

TEST_F(Tower, CandyFromTheIntermissionRaisesTheFever) {
  Configure::Parse("Tower.SkillFeverRateMin=0\nTower.SkillFeverRateCap=100");
  match.parties[0] = {TestBattle::WithSkill(Idler(), 1, 500), TestBattle::WithSkill(Idler(), 9, 5)};
  battle.MeetSplitBoss(50);
  battle.SetUp();
  EXPECT_THAT(TargetsOf(battle.Play(), Message::AssistEntered), ElementsAre(1, 1));
  // The item goes to the battle that has just ended, so its effect has to survive the next
  // SetUp(). Only then does number 2, with its charge of 9, join in.
  Use("overkill", 100);
  battle.SetUp();
  EXPECT_THAT(TargetsOf(battle.Play(), Message::AssistEntered), ElementsAre(1, 1, 2));
}

TEST_F(Tower, AFriendFiresOnceWhenThePlayerAsks) {
  match.parties[0] = {Idler()};
  match.friends = {TestBattle::WithSkill(Idler(), 2, 30)};
  match.maxTurn = 6;
  battle.MeetSplitBoss(5000);
  battle.SetUp();
  EXPECT_THAT(TargetsOf(battle.Play(1), Message::AssistEntered), IsEmpty());
  battle.Member(5).pvpData.IsAssistPvpSkill = true;
  EXPECT_THAT(TargetsOf(battle.Play(), Message::AssistEntered), ElementsAre(5));
  // Each of the three parts has 5000, so a total below 5000 after one skill of 30 counts the
  // boss's hit points once, not once per part.
  EXPECT_LT(battle.Party(2).GetTotalHitPointNow(), 5000);
  EXPECT_EQ(battle.Party(1).countUseAssistSkill, 1);
}

TEST_F(Tower, WoundsGoOnToTheNextStageAndRaisedHitPointsDoNot) {
  // The third vorn is of card 13081, like the boss's owner, but has Id 77. The hit points carried
  // for the one must not end up with the other.
  match.parties[0] = {Idler(), Idler(), TestContent::Vorn(13081, 1)};
  match.parties[0][2]->Id = 77;
  match.friends = {Idler()};
  battle.MeetSplitBoss(50);
  battle.SetUp();
  ASSERT_EQ(battle.Member(1).maxHitPoint, 60);
  battle.Member(2).hitPoint = -3;
  battle.Member(4).hitPoint = 21;
  const int namesake = battle.Member(3).hitPoint;

  // PushInfo() has to come first, since ResetBaseHp() works on the statuses it returns. That
  // brings the raised 60 back to the card's 40 and leaves attack and defense at 25.
  match.carried = pvp.PushInfo();
  pvp.ResetBaseHp(match.carried.VornStatuses);
  EXPECT_EQ(match.carried.VornStatuses[0].ToString(), "id:1 HP:40/40 EXP:0 ATK:25 DEF:25");
  EXPECT_EQ(match.carried.FriendVornStatuses.size(), 1);
  battle.SetUp();
  EXPECT_EQ(battle.Member(2).hitPoint, 0);
  EXPECT_EQ(battle.Member(3).hitPoint, namesake);
  EXPECT_EQ(battle.Member(4).hitPoint, 21);
}

TEST_F(Tower, AHitTakesNoMoreOfDoubledHitPointsThanItsDamage) {
  match.parties[0] = {Idler()};
  battle.SetUp();
  EnemyClass& member = battle.Member(1);
  const int maximum = member.maxHitPoint;
  member.hitPoint = 2 * maximum;
  member.AddDamage(DamageInfo(3));
  // With a maximum of 40, a hit of 3 turns 80 into 77 instead of cutting it to 40. The healing
  // that follows neither adds to the 77 nor trims it.
  EXPECT_EQ(member.hitPoint, 2 * maximum - 3);
  member.AddDamage(DamageInfo(-9));
  EXPECT_EQ(member.hitPoint, 2 * maximum - 3) << "healed beyond it";
}

TEST_F(Tower, Items) {
  struct Record : RoguePVP::PartyBattlePort {
    void BoostAttack(int64_t, int value) override { attacks.push_back(value); }
    int AssistGauge() override { return gauge; }
    void SetAssistGauge(int value) override { gauge = value; }
    std::vector<int> attacks;
    int gauge = 900;
  } record;
  const Port<RoguePVP::PartyBattlePort> port(record);
  match.parties[0] = {Idler(), Idler()};
  battle.SetUp();
  battle.Member(1).hitPoint = 5;
  battle.Member(2).hitPoint = 0;

  Use("heal", 50);
  // Half of 40 is 20, which lifts number 1 from 5 to 25. The fallen number 2 gets nothing.
  EXPECT_EQ(battle.Party(1).GetTotalHitPointNow(), 25);
  Use("attack", 10);
  // Ten percent on an attack of 20 makes 22. There is one entry because number 2 is still down.
  EXPECT_THAT(record.attacks, ElementsAre(22));
  Use("assist", 5);
  EXPECT_EQ(record.gauge, 1200);
  Use("resurrect", 0);
  EXPECT_TRUE(battle.Party(1).IsMaxHitPoint());

  // More than the maximum is allowed, and neither item may pull it back down.
  battle.Member(1).hitPoint = 75;  // as at the start of a run
  Use("heal", 50);
  Use("resurrect", 0);
  EXPECT_EQ(battle.Member(1).hitPoint, 75);
}

}  // namespace
}  // namespace RogueLib
