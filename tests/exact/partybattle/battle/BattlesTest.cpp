// Stored duels are replayed from their seed, so a battle that changes here changes all of them.

#include "engine/system/GeneralRandom.h"
#include "tests/exact/dungeon/Catalogue.h"
#include "tests/partybattle/battle/support/TestBattle.h"

namespace RogueLib {
namespace {

// A fast striker, a flying archer that keeps away, and one that waits for its skill.
RoguePVP::Match::Vorns Trio(TestBattle& battle, const char* property, int cost) {
  // The costs are cost + 2, cost and cost + 1. In the duels below, 3 gives 5, 3, 4 and 2 gives 4,
  // 2, 3, so the two sides tie at 4 and at 3.
  const RoguePVP::Match::Vorns trio = {
      battle.NewVorn("CRITICAL_RATE:25", cost + 2),
      battle.NewVorn("FLY,KEEP_DISTANCE:d=2&p=50", cost),
      TestBattle::WithSkill(battle.NewVorn({}, cost + 1), 3, 8, R"([{"prob":60}])")};
  for (const auto& vorn : trio) {
    vorn->Template->Property = property;
    vorn->Attack = 30;
    TestBattle::Row(*vorn).AttackRate = 90;
  }
  TestBattle::Row(*trio[0]).Agility = 150;
  TestBattle::Row(*trio[1]).SkillAttackRate = 50;
  TestBattle::Row(*trio[1]).SkillAttackCommand =
      R"({"scope":"eightway","range":3,"target":"pvp_enemy","special":{"type":"attack","pow":80}})";
  return trio;
}

TEST(Battles, DuelsInEachOrderOfTurns) {
  Catalogue catalogue("tests/exact/partybattle/battle/duels.txt");
  TestBattle battle;
  battle.match.parties[0] = Trio(battle, "LIGHT", 3);
  battle.match.parties[1] = Trio(battle, "DARK", 2);
  for (const std::string mode : TestBattle::kTurnModes) {
    Configure::Parse("PVP.Rule.TurnMode=" + mode);
    // The seed grows from mode to mode, so the place of a mode in kTurnModes decides its seed. A
    // mode inserted in the middle changes the duels of those behind it.
    battle.match.seed += 4711;
    battle.SetUp();
    catalogue.Add("== " + mode + ", seed " + std::to_string(battle.match.seed));
    catalogue.Add(battle.Transcript());
  }
  catalogue.Compare();
}

TEST(Battles, ATowerStageWithAFriendASplitBossAndOverKill) {
  Catalogue catalogue("tests/exact/partybattle/battle/tower.txt");
  TestBattle battle;
  // The mode is a setting of Configure and not of the battle, so this test names its own instead
  // of relying on what the duels left behind.
  Configure::Parse("PVP.Rule.TurnMode=SEQUENTIAL_ENEMY_NO");
  // Fixed before the parties are built, so that draws from the general generator repeat from run
  // to run.
  engine::GeneralRandom::SetSeed(1);
  battle.match.parties[0] = Trio(battle, "FIRE", 3);
  TestBattle::WithSkill(battle.match.parties[0][0], 6, 400);
  battle.match.friends = {TestBattle::WithSkill(battle.NewVorn(), 5, 20)};
  battle.MeetSplitBoss(900);
  battle.SetUp();
  battle.Member(7).pvpData.IsAssistPvpSkill = true;
  catalogue.Add(battle.Transcript());
  // Added beside the transcript, so that a change in the pushed information fails the test even
  // where the battle plays out alike.
  catalogue.Add(battle.engine.PushInfo().ToString());
  catalogue.Compare();
}

}  // namespace
}  // namespace RogueLib
