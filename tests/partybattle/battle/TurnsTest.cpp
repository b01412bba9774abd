/*
 * Checks the order in which members act, how battles begin and end, how members get their numbers
 * and cells, and that a battle can be repeated exactly. Most tests use idlers, which neither move
 * nor attack, so hit points do not disturb the order of turns. The turn mode is read from the
 * settings at SetUp(), so it is parsed before that; deaths are arranged after it, once the members
 * exist. Each new TestBattle sets ROUNDROBIN again, so a mode chosen in one test does not reach
 * the next.
 */
#include <cstdlib>

#include "foundation/text/Text.h"
#include "tests/partybattle/battle/support/BattleTest.h"

namespace RogueLib {
namespace {

using TurnType = RoguePVP::Rule::TURNTYPE;

class Turns : public BattleTest {
 protected:
  // Who acts in each turn.
  std::vector<std::vector<int>> Actors() {
    // One list per turn, indexed by nowTurn, which counts from zero. Using at() makes a turn
    // beyond maxTurn throw instead of writing past the end.
    std::vector<std::vector<int>> turns(match.maxTurn);
    while (!pvp.IsOver()) {
      pvp.UpdateFrame();
      // Sampled after every frame, so an action is recorded once only as long as it ends just one
      // frame in this phase.
      if (pvp.phase == PHASE::ENEMY_ATTACK) {
        turns.at(pvp.rule->nowTurn).push_back(pvp.enemyManager->targetPlayNo);
      }
    }
    return turns;
  }
};

TEST_F(Turns, EachOrderPassesOverTheDead) {
  const struct {
    const char* mode;
    int dead;
    std::vector<int> order;
  } cases[] = {
      {"ROUNDROBIN", 0, {1, 4, 2, 5, 3}},         {"ROUNDROBIN", 2, {1, 4, 5, 3}},
      {"SEQUENTIAL_ENEMY_LIST", 2, {1, 4, 3, 5}}, {"SEQUENTIAL_ENEMY_LIST", 4, {1, 5, 2, 3}},
      {"SEQUENTIAL_ENEMY_NO", 2, {1, 3, 4, 5}},   {"SEQUENTIAL_COST", 0, {5, 2, 4, 3, 1}},
      {"SEQUENTIAL_COST", 5, {2, 4, 3, 1}},
  };
  // Numbers 1 to 5 cost 9, 3, 3, 3 and 2. By cost, 5 leads and 1 closes, and the tie at 3
  // alternates between the parties: 2, 4, 3.
  match.parties = {{{Idler(9), Idler(3), Idler(3)}, {Idler(3), Idler(2)}}};
  match.maxTurn = 2;
  for (const auto& c : cases) {
    Configure::Parse(std::string("PVP.Rule.TurnMode=") + c.mode);
    battle.SetUp();
    // Zero is no fighter's number, so those rows run with everybody alive. Without 2, ROUNDROBIN
    // just drops it from 1, 4, 2, 5, 3, while SEQUENTIAL_ENEMY_LIST moves 3 up into its place.
    pvp.enemyManager->Dead(c.dead);
    EXPECT_THAT(Actors(), ElementsAre(c.order, c.order)) << c.mode << " without " << c.dead;
  }
}

TEST_F(Turns, ByChanceEachPartyHasOneActionInATurn) {
  // A mode that is not known falls back to drawing by chance.
  Configure::Parse("PVP.Rule.TurnMode=anything");
  match.parties = {{{Idler(), Idler(), Idler()}, {Idler()}}};
  battle.SetUp();
  pvp.enemyManager->Dead(2);
  const auto turns = Actors();
  EXPECT_THAT(std::vector(turns.begin() + 1, turns.end()),
              testing::Each(ElementsAre(testing::AnyOf(1, 3), 4)));
  // The match has a fixed seed, so whether both 1 and 3 get drawn does not vary from run to run.
  EXPECT_THAT(turns, testing::IsSupersetOf({std::vector{1, 4}, std::vector{3, 4}}));
}

TEST_F(Turns, AFastMemberActsAgainAtOnce) {
  match.parties = {{{Idler()}, {Idler()}}};
  match.maxTurn = 2;
  TestBattle::Row(*match.parties[0][0]).Agility = 150;
  battle.SetUp();
  // At 150, number 1 acts once in the first turn and twice in the second, both times before 2 gets
  // its action.
  EXPECT_THAT(Actors(), ElementsAre(ElementsAre(1, 2), ElementsAre(1, 1, 2)));
}

TEST_F(Turns, TurnsAreAnnouncedFromZeroAndTheEndOnce) {
  match.parties = {{{Idler()}, {Idler()}}};
  match.maxTurn = 3;
  battle.SetUp();
  const auto commands = battle.Play();
  EXPECT_THAT(TargetsOf(commands, Message::BattleTurnStarted), ElementsAre(0, 1, 2));
  EXPECT_EQ(TargetsOf(commands, Message::BattleEnded).size(), 1);
  EXPECT_EQ(commands.back().message(), Message::BattleEnded);

  battle.SetUp();
  // Party 2 is beaten before the first frame, so a single command comes out and no turn is
  // announced.
  pvp.enemyManager->SetHitPoint(2, 0);
  EXPECT_EQ(battle.Play().size(), 1);
}

TEST_F(Turns, ABattleThatHasNoNextTurnEnds) {
  for (const auto& [type, opponents] :
       {std::pair(TurnType::UNDEFINED, 1), std::pair(TurnType::RANDOM, 0),
        std::pair(TurnType::SEQUENTIAL_ENEMY_LIST, 0)}) {
    match.parties = {{{Idler()}, RoguePVP::Match::Vorns(opponents, Idler())}};
    battle.SetUp();
    pvp.SetRule({}, type, 30);
    pvp.StartRule();
    // Set after StartRule() so that these values hold when the fight starts: the undefined type
    // goes in as a skip to the next turn, the other two as a first turn against an empty party.
    pvp.IsFirstTurn = type != TurnType::UNDEFINED;
    pvp.IsSkipTurnToNext = !pvp.IsFirstTurn;
    LogLines log;
    pvp.FightOut();
    EXPECT_TRUE(pvp.IsOver());
    EXPECT_THAT(log.Take(), IsEmpty());
  }
}

TEST_F(Turns, ATurnLimitFromOutsideCannotHangTheGame) {
  match.parties = {{{Idler()}, {Idler()}}};
  match.maxTurn = INT32_MAX;
  battle.SetUp();
  LogLines log;
  pvp.FightOut();
  EXPECT_TRUE(pvp.IsOver());
  // Idlers never decide the battle, so the fight has to cut itself off, and it says so in one log
  // line.
  EXPECT_EQ(log.Take().size(), 1);
}

TEST_F(Turns, AVornThatCannotTakePartLeavesAGap) {
  // Unlike an idler it is given no enemy row. It still uses up number 1, so the idler is 2 and the
  // foe 3; alternating gives 1, 3, 2, and passing over the gap leaves 3, 2.
  const auto unknown = TestContent::PlainVorn();
  match.parties = {{{unknown, Idler()}, {Idler()}}};
  match.maxTurn = 2;
  LogLines log;
  battle.SetUp();
  EXPECT_EQ(log.Take().size(), 1);
  EXPECT_THAT(Actors().back(), ElementsAre(3, 2));
}

TEST_F(Turns, NobodyGetsSlotZeroWhenAllAreTaken) {
  battle.SetUp();
  const auto vorn = Idler();
  for (int slot = 1; slot <= 127; ++slot)
    EXPECT_EQ(pvp.SetCharacter(1, vorn, false)->enemyNo, slot);
  // Slots 1 to 127 are all there are. A failed placement returns slot 0, which must stay dead so
  // that it is not taken for a fighter.
  EXPECT_EQ(pvp.SetCharacter(1, vorn, false)->enemyNo, 0);
  EXPECT_TRUE(battle.Member(0).IsDead());
}

TEST_F(Turns, RandomPlacementKeepsEachPartyToItsSideOrFails) {
  battle.SetUp();
  std::vector<POINTINT>& points = battle.map.enemyPointDictList[1];
  points.resize(4);
  // Value names the party a point belongs to: one point for party 2, three for party 1. Numbers 1
  // to 3 therefore fit exactly, while 4 and 5 compete for one cell.
  for (int i = 0; i < 4; ++i) points[i].Value = i == 0 ? 2 : 1;
  for (const int partyNo : {1, 1, 1, 2, 2}) pvp.SetCharacter(partyNo, Idler(), false);
  for (const int partyNo : {1, 2}) pvp.SetFormation(partyNo, RoguePVP::FORMATION::TYPE::RANDOM);

  EXPECT_TRUE(pvp.SetTakeField({1}));
  EXPECT_EQ(battle.map.mapArray[points[0]].enemyNo, 0);
  const int before = TestBattle::Draws();
  EXPECT_FALSE(pvp.SetTakeField({2}));
  EXPECT_EQ(battle.map.mapArray[points[0]].enemyNo, 4);
  // The failure comes only after many random tries, and the draws show that they are limited.
  EXPECT_GT(TestBattle::Draws() - before, 100);
}

// BATTLES says how many. Each is fought again after the next one, which leaves its own traces.
TEST_F(Turns, BattlesOfTheGamesOwnVornsRepeatWithoutALogLine) {
  const char* wanted = std::getenv("BATTLES");
  const int count = wanted ? ToInt32(wanted).value_or(1) : 6;
  const auto fight = [&](int seed) {
    battle.DrawMatch(seed);
    battle.SetUp();
    return battle.Transcript();
  };
  LogLines log;
  std::string last = fight(1);
  for (int seed = 1; seed <= count; ++seed) {
    std::string next = fight(seed + 1);
    // For seed 1 the fights run 1, 2, 1: the repeat is compared with the first transcript, and
    // exchange keeps that of 2 for the next round. A difference means that the battle in between
    // left something behind.
    ASSERT_EQ(fight(seed), std::exchange(last, next)) << "seed " << seed;
    ASSERT_THAT(log.Take(), IsEmpty()) << "seed " << seed;
    for (const EnemyClass* member : pvp.enemyManager->FindAllEnemy()) {
      // Both sides are conditions: the living must be entered on their own cell, and the dead must
      // not be.
      ASSERT_EQ(battle.map.mapArray[member->position].enemyNo == member->enemyNo, !member->IsDead())
          << "seed " << seed;
    }
  }
}

TEST_F(Turns, ScriptsReachTheBattleAndKeepNothingOfAnEarlierOne) {
  match.parties = {{{Idler()}, {Idler()}}};
  battle.SetUp();
  // The variable party is deliberately global, so the second script still holds the party of the
  // first battle. After another SetUp() using it must raise an error.
  TestContent::RunScript(R"(
    party = RogueLib.PVPEngine.partys:Get1(2)
    assert(party:GetTotalHitPointNow() == 40 and RogueLib.PVPEngine.rule.maxTurn == 30)
    assert(RogueLib.PVPEngine.enemyManager:FindEnemy(2).pvpData.partyNo == 2))");
  battle.SetUp();
  TestContent::RunScript("assert(not pcall(function() return party:GetTotalHitPointNow() end))");
}

}  // namespace
}  // namespace RogueLib
