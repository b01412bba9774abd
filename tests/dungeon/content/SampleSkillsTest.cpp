// Every skill of the sample content is used once, and nothing reaches the log.

#include <gmock/gmock.h>

#include "account/MonsterVorn.h"
#include "dungeon/enemy/turn/SkillReach.h"
#include "foundation/json/Json.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/tables/vorn/ActionSkill.h"
#include "masterdata/tables/vorn/PassiveSkill.h"
#include "tests/dungeon/specials/SkillStage.h"

namespace RogueLib {
namespace {

// The tests call Begin() again inside their loops, so each skill starts from a newly prepared
// stage and not from what the last one left behind.
class SampleSkills : public testing::Test, public SkillStage {
 protected:
  // Something has been shown of it, and nothing logged.
  void ExpectUsed(const std::string& what, Message announcement) {
    // Other messages may come along with the expected one, but the log must be quite empty.
    EXPECT_THAT(TakeMessages(), testing::Contains(announcement)) << what;
    EXPECT_THAT(log.Take(), testing::IsEmpty()) << what;
  }

  LogLines log;
};

TEST_F(SampleSkills, OfVorns) {
  // An empty table would let the loops below pass without having tried a single skill.
  ASSERT_NE(Master::ActionSkill::Dict.begin(), Master::ActionSkill::Dict.end());
  for (const auto& [id, skill] : Master::ActionSkill::Dict) {
    for (const bool bursted : {false, true}) {
      if (bursted && skill->BurstParam.empty()) continue;  // a pattern for monsters
      Begin();
      // A reference, so that what is set below lands in the player's own slot. Slot 0 is also the
      // one that setSkill(0) names.
      PLAYER::VORN& slot = player.equippedVorns[0];
      slot.vorn = TestContent::PlainVorn();
      slot.vorn->Skill = skill;
      slot.bursted = bursted;
      player.arrow = 5;
      playerManager.setSkill(0);
      Play();
      ExpectUsed("skill " + std::to_string(id), Message::SkillUsed);
    }
  }
}

// Else two vorns would keep him from all harm for ever.
TEST_F(SampleSkills, ADarkBargainIsPaidByTheInvincible) {
  Begin();
  PLAYER::VORN& slot = player.equippedVorns[0];
  slot.vorn = TestContent::PlainVorn();
  slot.vorn->Skill = Master::ActionSkill::Dict.At(510);
  slot.bursted = true;
  // Set before the skill is used, so that its price falls on somebody who is already protected.
  player.invincibleRateCount = 5;
  playerManager.setSkill(0);
  Play();
  EXPECT_LT(player.adjust.maxHP, 0);
  EXPECT_FALSE(player.IsInvincible());
}

// Else it would ward off its own price.
TEST_F(SampleSkills, VornsArePaidBeforeTheyMakeHimInvincible) {
  // Each pair holds a skill and a piece of text that its changes must contain. The slash closes
  // the number: 200 would not pass for 20.
  for (const auto& [id, price] : {std::pair{404, "bursts=20/"}, {502, "p.sleep=3"}}) {
    Begin();
    player.equippedVorns[0].burstPoint = 60;
    // Comes after the 60 points are given, so that only what the skill itself does counts as a
    // change.
    Remember();
    // Plays the on_damage part of the bursted form directly, without anybody having to hit the
    // player.
    Use(player, Master::PassiveSkill::Dict.At(id)->ParamWithBurst(true)->at("on_damage").dump());
    EXPECT_THAT(Changes(), testing::HasSubstr(price));
    EXPECT_TRUE(player.IsInvincible());
  }
}

// Else those beside him would wake in the next turn.
TEST_F(SampleSkills, DrowsyBlossomsDeepenALightSleep) {
  Begin();
  a->sleepRateCount = Calculation::ContinuousState;
  Use(player, Master::ActionSkill::Dict.At(304)->Param);
  // The deep sleep has a count of its own, apart from the light one set above.
  EXPECT_EQ(a->deepSleepRateCount, 6);
}

TEST_F(SampleSkills, OfScripts) {
  Begin();
  player.hitPoint = 40;
  Remember();
  Use(player, R"({"scope":"self","special":{"type":"lua","lua_type":"FallingStar"}})");
  // The message alone would not do: the script must also have changed something.
  EXPECT_NE(Changes(), "");
  ExpectUsed("the falling star", Message::Callback);
}

TEST_F(SampleSkills, OfItems) {
  int used = 0;
  for (const auto& row : ExcelDataManager::Instance()->excelItems) {
    if (!row->IsUse && !row->IsSwing && !row->IsShot) continue;
    Begin();
    player.arrow = 5;
    // Arrows are taken from player.arrow and use number 0. Anything else is put into the bag first
    // and used by the number that Give() returns.
    const int itemNo = row->FittingType == "arrow" ? 0 : Give(row->ItemCode);
    if (row->IsSwing)
      playerManager.BagSlot(itemNo)->durability = playerManager.BagSlot(itemNo)->stackCount = 3;
    // The order decides for rows with several marks: a swing goes before a shot, and a shot before
    // plain use.
    row->IsSwing  ? engine.ItemSwing(itemNo)
    : row->IsShot ? engine.ItemShot(itemNo)
                  : engine.ItemUse(itemNo);
    Play();
    ExpectUsed("item " + row->ItemCode, Message::Callback);
    ++used;
  }
  // Guards against a filter above that skips nearly everything and so checks nothing.
  EXPECT_GT(used, 20);
}

TEST_F(SampleSkills, OfTraps) {
  for (const auto& row : ExcelDataManager::Instance()->excelTraps) {
    Begin();
    // Written into the row of the table itself, before the step, so that chance cannot keep the
    // trap from going off.
    row->Probability = 100;
    PutTrap(Near(0, 1), row->Id);
    Walk(DIRECTION::SOUTH);
    EXPECT_EQ(player.countBootedTrap, 1) << row->TrapCode;
    TakeCommands();
    EXPECT_THAT(log.Take(), testing::IsEmpty()) << row->TrapCode;
  }
}

TEST_F(SampleSkills, OfEnemies) {
  int used = 0;
  for (const int id : content->EnemyIds()) {
    const auto row = ExcelDataManager::Instance()->GetEnemyData(id);
    for (const std::string& skill : {row->SkillAttackCommand, row->EnchantAttackCommand}) {
      // Only commands written as JSON objects are played here; an empty command is skipped as
      // well.
      if (!skill.starts_with('{')) continue;
      Begin();
      EnemyClass& enemy = PutEnemy(Near(0, 1), row);
      enemy.direction = DIRECTION::NORTH;
      enemy.UseSkill(skill, nullptr, true);
      ExpectUsed("enemy " + std::to_string(id), Message::Callback);
      // Counts skills and not monsters: one with both commands adds two.
      ++used;
    }
  }
  EXPECT_GT(used, 10);
}

// It hopes to pierce unless its row says otherwise.
TEST_F(SampleSkills, NoEnemyShootsAtThePlayerThroughAFriend) {
  for (const int id : content->EnemyIds()) {
    const auto row = ExcelDataManager::Instance()->GetEnemyData(id);
    const std::string& skill = row->SkillAttackCommand;
    if (!skill.starts_with('{')) continue;
    Begin();  // a stands between them
    EnemyClass& shooter = PutEnemy(Near(2, 0), row);
    // What the shooter expects is worked out first; the skill is then built and aimed, and its
    // real targets are compared with that expectation.
    const SkillReach hoped(shooter, skill, player.position, false);
    if (hoped.IsOnItself() || !hoped.Finds(player.position)) continue;
    const auto shot = Build(skill);
    // The shooter stands two squares to the east, so the shot goes west.
    shot->Aim(shooter.position, DIRECTION::WEST);
    EXPECT_THAT(shot->Scope->Targets, testing::Contains(player.position)) << id;
  }
}

}  // namespace
}  // namespace RogueLib
