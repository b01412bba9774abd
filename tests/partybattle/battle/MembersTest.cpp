/*
 * Plays small matches and checks whom members aim at, when their skills fire, and what blows and
 * kills change. A test fills match with parties, has battle set them up, may move members by hand,
 * and then either updates one member or plays turns and reads the messages. Members are numbered
 * from 1 through the parties in order, so with one vorn against three the opponents are 2 to 4.
 */
#include "tests/partybattle/battle/support/BattleTest.h"

namespace RogueLib {
namespace {

class Members : public BattleTest {
 protected:
  // Runs one Update of this member alone, not a whole turn, and returns the target it settled on.
  int TargetOf(int enemyNo) {
    RoguePVP::Character& member = *pvp.characters->Get(enemyNo);
    member.Update();
    return member.searchTargetNo;
  }
};

TEST_F(Members, TheyStrikeWhoIsNextToThemElseGoForTheNearest) {
  match.parties = {{{battle.NewVorn()}, {Idler(), Idler(), Idler()}}};
  battle.SetUp();
  battle.Member(3).LeaveCell();
  battle.Member(3).StandOn(battle.Member(1).position + DIRECTION::WEST);
  LineUp({3, 1, 4});
  int draws = TestBattle::Draws();
  EXPECT_THAT(TargetOf(1), testing::AnyOf(3, 4));
  // The choice between two neighbours, 3 and 4, costs one draw; with one neighbour or none, no
  // further draw may follow.
  EXPECT_EQ(TestBattle::Draws(), ++draws);

  battle.Member(3).UpdateInvisible(5);
  EXPECT_EQ(TargetOf(1), 4);
  battle.Member(4).UpdateInvisible(5);
  EXPECT_EQ(TargetOf(1), 2);
  EXPECT_GT(pvp.characters->Get(1)->searchRouteDistance, 2);
  EXPECT_EQ(TestBattle::Draws(), draws);

  battle.Member(1).IsDangerEscape = true;
  battle.Member(4).ClearInvisible();
  EXPECT_EQ(TargetOf(1), 2);
}

TEST_F(Members, AStraightSkillReachesAlongEveryLine) {
  match.parties = {{{battle.NewVorn()}, {Idler(), Idler()}}};
  TestBattle::Row(*match.parties[0][0]).SkillAttackCommand =
      R"({"scope":"straight","range":3,"target":"pvp_enemy","special":{"type":"attack"}})";
  battle.SetUp();
  battle.Member(3).LeaveCell();
  battle.Member(3).StandOn(battle.Member(1).position + POINT(2, -2));
  EXPECT_EQ(TargetOf(1), 3);
  // The opponent stands two cells off on a diagonal, within the range of 3, so there is no way
  // left to walk.
  EXPECT_EQ(pvp.characters->Get(1)->searchRouteDistance, 0);
}

TEST_F(Members, OnlyThoseWhoLikeToAttackTheStagesMonsters) {
  for (const auto& [params, target] : {std::pair("", 2), std::pair("Obje_Attacker:100", 3)}) {
    match.parties = {{{battle.NewVorn(params)}, {Idler()}}};
    battle.SetUp();
    pvp.CreateMonster(battle.Member(1).position + DIRECTION::EAST,
                      battle.content->NewEnemy("ROCK"));
    // The monster is number 3, after the two vorns, and stands right beside member 1, yet 2 stays
    // the target without the parameter.
    EXPECT_EQ(TargetOf(1), target);
  }
}

TEST_F(Members, ASkillFiresOnceWhenItsTurnHasCome) {
  const struct {
    const char* mode;
    const char* provided;
    int firings, countedReady;
  } cases[] = {{"TURN", "[{}]", 1, 1},
               {"TURN", R"([{},{"prob":0}])", 0, 12},
               {"TURN", R"([{"prob":"x"}])", 0, 0},
               {"GAUGE", "[{}]", 0, 0},
               {"none", "[{}]", 0, 0}};
  match.maxTurn = 5;
  for (const auto& c : cases) {
    SCOPED_TRACE(std::string(c.mode) + c.provided);
    Configure::Parse(std::string("PVP.Rule.ChargeSkillMode=") + c.mode);
    match.parties = {{{TestBattle::WithSkill(Idler(), 3, 9, c.provided)}, {Idler(), Idler()}}};
    battle.SetUp();
    // Nothing happens for two turns, and the skill fires in the third. With an entry of prob 0 it
    // doesn't fire but goes on being counted as ready, up to 12; a prob that is no number neither
    // fires nor counts.
    EXPECT_THAT(TargetsOf(battle.Play(2), Message::AssistEntered), IsEmpty());
    EXPECT_EQ(TargetsOf(battle.Play(), Message::AssistEntered).size(), c.firings);
    EXPECT_EQ(battle.Member(3).hitPoint < 40, c.firings);
    EXPECT_EQ(battle.Party(1).countSkill3, c.countedReady);
  }
}

TEST_F(Members, BlowsAndKillsChargeTheGauges) {
  match.parties = {{{battle.NewVorn("CRITICAL_RATE:100"), Idler()}, {Idler(), Idler()}}};
  match.maxTurn = 1;
  battle.SetUp();
  LineUp({1, 3});
  // With one hit point left the blow kills, so the single turn holds both a blow and a kill.
  battle.Member(3).hitPoint = 1;
  EXPECT_THAT(TargetsOf(battle.Play(), Message::EnemyDefeated), ElementsAre(3));
  EXPECT_EQ(battle.Member(1).pvpData.chargedSkillPower, 10 + 10);
  EXPECT_EQ(battle.Member(2).pvpData.chargedSkillPower, 5 + 5 + 5);
  EXPECT_EQ(battle.Member(4).pvpData.chargedSkillPower, 5);
  EXPECT_EQ(battle.Party(1).GetMvpVornId(), match.parties[0][0]->Id);
}

TEST_F(Members, AKillByAnEnchantmentIsBookedOnce) {
  match.parties = {{{battle.NewVorn("USE_ENCHANT")}, {Idler(), Idler()}}};
  Master::Enemy& row = TestBattle::Row(*match.parties[0][0]);
  row.EnchantAttackStatusRate = 100;
  row.EnchantAttackCommand =
      R"({"scope":"around","range":1,"special":{"type":"attack","amount":99}})";
  match.maxTurn = 1;
  battle.SetUp();
  LineUp({1, 2});
  // The amount of 99 is more than the target has; a second message for the same death would make
  // this list longer.
  EXPECT_THAT(TargetsOf(battle.Play(), Message::EnemyDefeated), ElementsAre(2));
}

TEST_F(Members, OneThatDestroysItselfLeavesTheField) {
  match.parties = {{{battle.NewVorn("SUICIDE:turn=0"), Idler()}, {Idler()}}};
  battle.SetUp();
  battle.Play(1);
  EXPECT_TRUE(battle.Member(1).IsDead());
  EXPECT_EQ(battle.map.mapArray[battle.Member(1).position].enemyNo, 0);
}

TEST_F(Members, ABlowOnASplitChildHurtsItsOwnerOrWithoutOneItself) {
  for (const char* other : {"SPLIT:ORNER,NotMOVE,NotATTACK", "NotMOVE,NotATTACK"}) {
    match.parties = {{{battle.NewVorn()},
                      {battle.NewVorn(other), battle.NewVorn("SPLIT:CHILD,NotMOVE,NotATTACK")}}};
    battle.SetUp();
    LineUp({1, 3});
    battle.Play(1);
    EXPECT_LT(battle.Member(3).hitPoint, 40);
    // With an owner in the party both show the same loss; without one, member 2 keeps its 40. The
    // child adds nothing to the party's total of 40.
    EXPECT_EQ(battle.Member(2).hitPoint,
              battle.Member(2).IsSplitOwner() ? battle.Member(3).hitPoint : 40);
    EXPECT_EQ(battle.Party(2).GetTotalMaxHitPoint(), 40);
  }
}

TEST_F(Members, APartyHasTheElementOfMostOfItsMembers) {
  using Kind = ELEMENT::TYPE;
  // The largest group is enough, as with two TREE of four, and a tie gives NONE. Only the party
  // that is DARK throughout counts as having the same property.
  const std::pair<std::vector<const char*>, Kind> cases[] = {
      {{"FIRE", "FIRE", "WATER"}, Kind::FIRE},
      {{"FIRE", "WATER", "TREE"}, Kind::NONE},
      {{"FIRE", "WATER", "TREE", "TREE"}, Kind::TREE},
      {{"DARK", "DARK"}, Kind::DARK}};
  for (const auto& [properties, element] : cases) {
    // The members are appended below, so those of the case before have to go first.
    match.parties = {};
    for (const char* property : properties) {
      match.parties[0].emplace_back(Idler())->Template->Property = property;
    }
    battle.SetUp();
    battle.Party(1).updateProperty();
    EXPECT_EQ(battle.Party(1).elementType(), element);
    EXPECT_EQ(battle.Party(1).IsSameProperty(), element == Kind::DARK);
    EXPECT_EQ(battle.Party(1).countProperty, element == Kind::DARK);
  }
}

}  // namespace
}  // namespace RogueLib
