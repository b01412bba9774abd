// Every row of the content that the dungeon's rules run is run once, under the referee's eyes.

#include <gmock/gmock.h>

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "account/UserData.h"
#include "foundation/Configure.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/tables/vorn/AbilityTemplate.h"
#include "masterdata/tables/vorn/ActionSkill.h"
#include "masterdata/tables/vorn/PassiveSkill.h"
#include "tests/dungeon/support/Referee.h"
#include "tests/dungeon/support/TestRun.h"

namespace RogueLib {
namespace {

class SampleContentPlay : public testing::Test {
 protected:
  // The player, hurt and with something to lose, and an enemy to his east.
  EnemyClass& Begin(const std::shared_ptr<Master::Enemy>& row) {
    std::vector<std::string> drawing = {
        ".......     ...",
        "..@....+,,,+...",
        ".......     ...",
    };
    // The empty rows in between only push the altar down to row 25, counted from 0.
    drawing.resize(25);
    drawing.push_back("              ...");  // the altar, to which one skill leads
    run.Floor(drawing);
    run.player.hitPoint /= 2;
    run.player.gold = 100;
    run.Give("I01");
    return run.PutEnemy(run.Near(1, 0), row);
  }
  EnemyClass& Begin() { return Begin(dummy_); }

  void Play(std::initializer_list<std::string> orders) {
    for (const std::string& order : orders) {
      // A fault is reported with its order, and the orders after it are still given.
      EXPECT_THAT(referee_.Watch(Order::Parse(order)), testing::IsEmpty()) << order;
    }
  }

  // Takes a blow, springs a trap, heals, shoots, swings and kills.
  void MeetEveryEvent() {
    // I01 from Begin is in the first row of the bag, hence "use 1"; the staff's row is asked for
    // and joined to the order.
    EnemyClass& enemy = Begin();
    run.player.braveChainCount = run.player.maxBraveGuage;
    run.player.arrow = 5;
    const std::string staff = std::to_string(run.Give("W01"));
    Play({"attack E", "use 1", "shoot E", "swing E " + staff});
    // With at most 1 hit point left the next blow should kill. The minimum keeps an enemy that is
    // already dead from being raised to 1.
    enemy.hitPoint = std::min(enemy.hitPoint, 1);
    Play({"attack E", "set-trap W 4", "walk W"});
  }

  TestRun run;
  const ExcelDataManager& tables = *ExcelDataManager::Instance();

 private:
  const std::shared_ptr<Master::Enemy> dummy_ = run.content->NewEnemy();
  Referee referee_{run};
};

TEST_F(SampleContentPlay, Items) {
  for (const auto& row : tables.excelItems) {
    SCOPED_TRACE(row->ItemCode);
    Begin();
    run.PutItem(run.Near(-1, 0), row->ItemCode);
    run.PutItem(run.player.position, row->ItemCode);
    // The copy underfoot is thrown and the step west picks up the other. Where that one takes a
    // row of its own, it is row 2, behind I01.
    Play({"throw-underfoot E", "walk W", row->IsSwing ? "swing E 2" : "use E 2", "wait"});
  }
}

TEST_F(SampleContentPlay, Traps) {
  for (const auto& row : tables.excelTraps) {
    SCOPED_TRACE(row->TrapCode);
    Begin();
    // A trap that may fail would make the count below depend on luck.
    if (row->Probability < 100) row->Probability = 100;
    run.PutTrap(run.Near(0, 1), row->Id);
    Play({"walk S", "wait"});
    EXPECT_EQ(run.player.countBootedTrap, 1);
  }
}

TEST_F(SampleContentPlay, Enemies) {
  for (const int id : run.content->EnemyIds()) {
    SCOPED_TRACE(id);
    const auto row = ExcelDataManager::Instance()->GetEnemyData(id);
    // A chance above 0 becomes certain, so that the skill is seen within a few turns; 0 stays, for
    // an enemy without one.
    if (row->SkillAttackRate > 0) row->SkillAttackRate = 100;
    if (row->EnchantAttackStatusRate > 0) row->EnchantAttackStatusRate = 100;
    EnemyClass& enemy = Begin(row);
    run.player.hitPoint = run.player.maxHitPoint = run.player.adjust.maxHP = 20000;
    Play({"wait", "attack E", "walk W", "wait", "wait"});
    // An enemy that survived the blow is killed here, so that its death is played too.
    if (!enemy.IsDead()) enemy.AddDamage(&run.player, 100000);
    Play({"wait"});
  }
}

TEST_F(SampleContentPlay, Skills) {
  const auto vorn = TestContent::PlainVorn();
  vorn->Hp = 400;
  TestContent::SetParty({vorn});
  for (const auto& [id, skill] : Master::ActionSkill::Dict) {
    // The party holds this same vorn, so changing its skill here is enough for the Begin that
    // follows.
    vorn->Skill = skill;
    for (const bool isBursted : {false, true}) {
      if (isBursted && skill->BurstParam.empty()) continue;  // one of a boss
      SCOPED_TRACE(std::to_string(id) + (isBursted ? " bursted" : ""));
      Begin();
      run.player.equippedVorns[0].bursted = isBursted;
      Play({"skill E 0"});
      EXPECT_EQ(run.player.countUseSkill, 1);
    }
  }
}

TEST_F(SampleContentPlay, PassiveSkills) {
  const auto vorn = TestContent::PlainVorn();
  vorn->Hp = 400;
  TestContent::SetParty({vorn});
  Configure::Parse("Game.DebugAlwaysInvokeSoul=true");
  for (const auto& [id, skill] : Master::PassiveSkill::Dict) {
    SCOPED_TRACE(id);
    vorn->PSkill = skill;
    run.OpenRoom();
    // Read before MeetEveryEvent, whose Begin halves his hit points. A skill that raises the
    // maximum has to fill it as well.
    EXPECT_EQ(run.player.hitPoint, run.player.maxHitPoint) << "he sets out hurt";
    MeetEveryEvent();
  }
  // The setting is global and would otherwise reach the tests that run after this one.
  Configure::Parse("Game.DebugAlwaysInvokeSoul=false");
}

TEST_F(SampleContentPlay, Abilities) {
  UserData& user = UserData::Instance();
  for (const auto& [id, row] : Master::ArmamentTemplate::Dict) {
    const auto arm = std::make_shared<Armament>();
    arm->Id = arm->ArmId = id;
    // Takes the first equipable armament of each kind, which must come to two, one for each slot.
    if (arm->IsEquipable() && std::ranges::none_of(user.Armaments, [&](const auto& other) {
          return other->ArmKind() == arm->ArmKind();
        })) {
      user.Armaments.push_back(arm);
    }
  }
  ASSERT_EQ(user.Armaments.size(), 2u);
  user.UserArms.EquipArmIds = {{user.Armaments[0]->Id, user.Armaments[1]->Id}};
  for (const auto& [id, ability] : Master::AbilityTemplate::Dict) {
    SCOPED_TRACE(id);
    for (const auto& arm : user.Armaments) arm->SoulId0 = id, arm->SoulLevel0 = 1000;
    MeetEveryEvent();
  }
  // UserData is one for the whole program, so the armaments are taken out again.
  user.Armaments.clear();
  user.UserArms = {};
}

}  // namespace
}  // namespace RogueLib
