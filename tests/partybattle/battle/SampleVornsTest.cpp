// The vorns of the content fight each other.

#include <map>

#include "tests/partybattle/battle/support/BattleTest.h"

namespace RogueLib {
namespace {

// Lets drawn matches run frame by frame; comparing two lists of hit points tells whether a frame
// hurt or healed somebody.
class SampleVorns : public BattleTest {
 protected:
  std::vector<int> HitPoints() {
    std::vector<int> points;
    for (const EnemyClass* member : pvp.enemyManager->FindAllEnemy())
      points.push_back(member->hitPoint);
    return points;
  }
};

// Somebody gains or loses hit points, or a line tells what else there is to it.
TEST_F(SampleVorns, SeldomUseTheirSkillsForNothing) {
  struct Tally {
    int uses = 0, idle = 0;
  };
  std::map<std::string, Tally> tallies;
  for (int seed = 1; seed <= 400; ++seed) {
    battle.DrawMatch(seed);
    battle.SetUp();
    while (!pvp.IsOver()) {
      const std::vector<int> before = HitPoints();
      pvp.UpdateFrame();
      std::string skill;
      // Unchanged hit points make the frame idle, until another command with a text shows an
      // effect.
      bool isIdle = HitPoints() == before;
      for (const COMMAND::DATA& command : CommandQueueManager::Instance().TakeAll()) {
        const bool isBattleSkill = command.message() == Message::AssistEntered;
        if (isBattleSkill || command.message() == Message::EnemyUsedSkill) {
          const int cardId = battle.Member(command.targetNo).excelId;
          skill = std::to_string(cardId) + (isBattleSkill ? " with its battle skill" : "");
        } else if (!TestRun::TextOf(command).empty()) {
          isIdle = false;
        }
      }
      if (skill.empty()) continue;
      // A frame adds one use at most, to the skill named last in it.
      ++tallies[skill].uses;
      tallies[skill].idle += isIdle;
    }
  }
  // Without this the test could pass with hardly a skill used.
  EXPECT_GT(tallies.size(), 90);
  // At most a quarter of the uses may be idle: 1 of 4 passes, 2 of 7 doesn't.
  for (const auto& [skill, tally] : tallies) EXPECT_LE(tally.idle * 4, tally.uses) << skill;
}

// Most types of specials count for nothing there.
TEST_F(SampleVorns, ScoreInTheFeverWithWhateverHurts) {
  battle.DrawMatch(1);
  for (const auto& [id, skill] : Master::PvpSkill::Dict.All()) {
    // Each skill gets a newly set up battle, so that the hits of the one before don't bear on it;
    // the mode is switched on after that.
    battle.SetUp();
    pvp.IsOverKillMode = true;
    battle.Member(1).UseSkill(skill->Param, nullptr, false);
    for (const COMMAND::DATA& command : CommandQueueManager::Instance().TakeAll()) {
      const auto* hit = std::get_if<DamageInfo>(&command.obj);
      if (hit) EXPECT_GT(hit->OverKillCombo, 0) << "battle skill " << id;
    }
  }
}

}  // namespace
}  // namespace RogueLib
