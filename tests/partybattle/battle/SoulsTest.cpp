/*
 * Checks when souls fire, whom they reach and how their changes add up. Bearer makes a vorn of
 * attack 100, so the list from Attacks shows percentages directly: 150 means 50 percent more. No
 * turn is played; what counts is the state after SetUp, so parties, friends, rules and time tables
 * have to be filled before it.
 */
#include "account/UserData.h"
#include "masterdata/tables/vorn/PvpSoul.h"
#include "masterdata/tables/vorn/PvpUnificationRule.h"
#include "tests/partybattle/battle/support/BattleTest.h"

namespace RogueLib {
namespace {

class Souls : public BattleTest {
 protected:
  static std::shared_ptr<Master::PvpSoul> Soul(const char* param, int prob, const char* target = "",
                                               bool isJewel = false) {
    auto soul = std::make_shared<Master::PvpSoul>();
    soul->Param = param;
    soul->Prob = prob;
    soul->Target = target;
    soul->IsJewel = isJewel;
    return soul;
  }

  TestBattle::Vorn Bearer(Master::Rows<Master::PvpSoul> souls, std::string params = {}) {
    const auto vorn = battle.NewVorn(std::move(params));
    vorn->Attack = 100;
    vorn->PvpSouls = std::move(souls);
    return vorn;
  }

  std::vector<int> Attacks() {
    std::vector<int> attacks;
    for (const auto* member : pvp.characters->FindAll())
      attacks.push_back(member->enemyClass().attack);
    return attacks;
  }
};

TEST_F(Souls, TheLeadersAlwaysFireAndAmountsAddUpBeforeTheyCount) {
  match.parties = {{{Bearer({Soul("ATTACK_UP:50", 0), nullptr, Soul("ATTACK_UP:25", 0, "FLY")}),
                     Bearer({Soul("ATTACK_UP:1", 0), Soul("ATTACK_UP:100", 100, "", true)}),
                     Bearer({Soul("X:1", 50, "nobody")}, "FLY")},
                    {Bearer({})}}};
  battle.SetUp();
  // Shares are added before they are applied: the third, a FLY, gets 100 + 50 + 25 = 175, not 187.
  // The second gets 50 from its leader and 100 from its own jewel soul, which reaches nobody else;
  // its soul of prob 0 stays silent.
  EXPECT_THAT(Attacks(), ElementsAre(150, 250, 175, 100));
  EXPECT_TRUE(pvp.characters->Get(1)->enchantOn);
  EXPECT_FALSE(pvp.characters->Get(2)->enchantOn);
  const int draws = TestBattle::Draws();
  match.parties[0].pop_back();
  battle.SetUp();
  // The soul of prob 50 was the third member's, and its draw is gone with it.
  EXPECT_EQ(TestBattle::Draws(), draws - 1);
}

TEST_F(Souls, InTheTowerTheFirstFriendFiresAndLendsItsStrength) {
  match.parties[0] = {Bearer({}), Bearer({})};
  match.friends = {Bearer({Soul("ATTACK_UP:50", 0)}), Bearer({Soul("ATTACK_UP:50", 100)})};
  match.friends[0]->Hp = 301;
  match.carried.VornStatuses = {{.Id = match.parties[0][0]->Id, .Hp = 0}};
  battle.MeetSplitBoss(50);
  battle.SetUp();
  // Both friends end at 150: had the second one's soul fired too, it would be 200. Member 2 has 37
  // lent on top; member 1, carried in with no hit points, gets neither.
  EXPECT_THAT(Attacks(), ElementsAre(100, 150 + 37, 10, 10, 10, 150, 150));
  // Half of the friend's 301 hit points, cut to 150, is added.
  EXPECT_EQ(battle.Member(2).hitPoint, 40 + 150);
}

TEST_F(Souls, RulesThatAreInForceRewardWhatAllMembersShare) {
  const auto soul = Soul("ATTACK_UP:25,junk,X:y,X:3", 0);
  Master::PvpSoul::Dict = decltype(Master::PvpSoul::Dict)({soul});
  Master::Rows<Master::PvpUnificationRule> rules;
  for (const char* condition : {"driverParam:FLY", "raceType:DRAGON", "whatever", "PROPERTY:all"}) {
    rules.push_back(std::make_shared<Master::PvpUnificationRule>());
    rules.back()->Id = static_cast<int>(rules.size());
    rules.back()->Cond = condition;
  }
  Master::PvpUnificationRule::Dict = decltype(Master::PvpUnificationRule::Dict)(rules);
  match.parties = {{{Bearer({}, "FLY"), Bearer({}, "FLY")}, {Bearer({}, "FLY"), Bearer({})}}};
  battle.SetUp();
  EXPECT_THAT(Attacks(), testing::Each(100));

  UserData::Instance().TimeTables = {std::make_shared<UserData::TimeTable>(UserData::TimeTable{
      "EnabledPvpUnificationRules", "1, 2,4,9", *DateTime::Parse("2000-01-01 00:00:00"),
      *DateTime::Parse("2100-01-01 00:00:00")})};
  battle.SetUp();
  // Party 1 meets rules 1 and 4 and gets 25 twice; in party 2 only one member has FLY, so rule 4
  // counts alone. The listed 9 has no rule.
  EXPECT_THAT(Attacks(), ElementsAre(150, 150, 125, 125));
  EXPECT_EQ(battle.Party(1).partySoulNo.size(), 2);
  // X:3 counts once for each of the two rules, and X:y is skipped.
  EXPECT_EQ(battle.Member(1).GetDriverParamValue("X", 0), 6);
}

}  // namespace
}  // namespace RogueLib
