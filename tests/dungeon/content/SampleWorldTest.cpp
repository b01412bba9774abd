// The sample game as a whole: nothing in its tables is out of reach, and it grows evenly.

#include <map>
#include <set>

#include <gmock/gmock.h>

#include "dungeon/generation/spawn/Enemys.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/tables/core/ColumnTexts.h"
#include "masterdata/tables/vorn/AbilityTemplate.h"
#include "masterdata/tables/vorn/ActionSkill.h"
#include "masterdata/tables/vorn/PvpSkill.h"
#include "masterdata/tables/vorn/VornTemplate.h"
#include "tests/dungeon/support/SampleStages.h"

namespace RogueLib {
namespace {

class SampleWorld : public testing::Test {
 protected:
  // Flattens the lists in their order. An entry that stands in several lists is returned several
  // times.
  std::vector<std::string> EntriesOf(const Master::Rows<Master::StageSetList>& lists) const {
    std::vector<std::string> entries;
    for (const auto& list : lists) {
      for (const auto& item : list->ItemsList) entries.push_back(item->Id);
    }
    return entries;
  }

  // As strong as they are on this floor.
  Master::Rows<Master::Enemy> EnemiesOf(const Master::StageData& stage) const {
    Master::Rows<Master::Enemy> enemies;
    for (const std::string& text : EntriesOf(stages.GetEnemySetData(stage.EnemySetId))) {
      const Master::EnemyEntry entry = Master::ParseEnemyEntry(text);
      // The entry carries a rate besides the id, so one monster may have different strength from
      // stage to stage.
      enemies.push_back(tables.GetEnemyData(entry.id)->UpdateMagnification(entry.rate));
    }
    return enemies;
  }

  // Stays ahead of the two references: members are initialised in the order of their declaration,
  // so the content is fetched before the managers are.
  const std::shared_ptr<TestContent> content = TestContent::Shared();
  StageDataManager& stages = *StageDataManager::Instance();
  ExcelDataManager& tables = *ExcelDataManager::Instance();
};

// Gathers the codes from three sources, which are the item lists of the stages, the drops of their
// monsters and the goals. Only then is each item looked up, so one source on one stage is enough.
// A code that belongs to no item goes unnoticed here.
TEST_F(SampleWorld, EveryItemCanBeFound) {
  std::set<std::string> found;
  for (const int id : SampleStageIds()) {
    const Master::StageData& stage = *stages.GetStageData(id);
    for (const std::string& entry : EntriesOf(stages.GetItemSetData(stage.ItemSetId))) {
      // Entries of the stage lists are raised to capitals before they are compared with ItemCode;
      // drops and goals are taken as they are written.
      found.insert(AsciiUpper(Master::ParseItemEntry(entry).code));
    }
    for (const auto& enemy : EnemiesOf(stage)) {
      if (enemy->DropItem255.empty()) continue;
      for (const auto& code : Master::ParseWeightedNames(enemy->DropItem255).names) {
        found.insert(code);
      }
    }
    for (const std::string& goal : stages.goalSetDataDict.At(stage.GoalSetId)->ParamsList) {
      // The prefix has five characters; what follows is read like an entry of an item list.
      if (goal.starts_with("item:")) found.insert(Master::ParseItemEntry(goal.substr(5)).code);
    }
  }
  for (const auto& item : tables.excelItems) {
    EXPECT_TRUE(found.contains(item->ItemCode)) << item->NameEn;
  }
}

TEST_F(SampleWorld, NoTwoThingsInTheBagShareAPicture) {
  std::map<std::string, std::string> owners;
  for (const auto& item : tables.excelItems) {
    const bool isCounted = item->FittingType == "money" || item->FittingType == "arrow";
    if (isCounted || item->StackItemId != 0) continue;
    // emplace() keeps the first owner and returns it, so a later item with the same picture is
    // compared with that owner's name.
    EXPECT_EQ(owners.emplace(item->Mapchip, item->NameEn).first->second, item->NameEn);
  }
}

// The second lists are for places that few rooms have: whoever stands only there is hardly ever
// met.
TEST_F(SampleWorld, EveryMonsterLivesInOrdinaryRoomsSomewhere) {
  std::set<int> usual, rare;
  for (const int id : SampleStageIds()) {
    const auto& lists = stages.GetEnemySetData(stages.GetStageData(id)->EnemySetId);
    // Looks at the first two lists at most: index 0 fills the usual set, index 1 the rare one. A
    // stage with a single list adds nothing to the rare ones.
    for (size_t i = 0; i < std::min<size_t>(lists.size(), 2); ++i) {
      for (const auto& item : lists[i]->ItemsList) {
        (i == 0 ? usual : rare).insert(Master::ParseEnemyEntry(item->Id).id);
      }
    }
  }
  // Checked after all stages are read, so an ordinary room on any stage will do.
  for (const int id : rare) EXPECT_TRUE(usual.contains(id)) << tables.GetEnemyData(id)->NameEn;
}

// Callers who call each other fill a floor faster than anybody can empty it.
TEST_F(SampleWorld, WhoeverCanBeCalledCallsNobody) {
  std::set<std::string> callers;
  for (const int id : SampleStageIds()) {
    for (const auto& enemy : EnemiesOf(*stages.GetStageData(id))) {
      // There are two ways to call: by the skill, or by a driver parameter. Either text may stand
      // anywhere in its column.
      const bool isCaller = enemy->SkillAttackCommand.find("spawn_enemy") != std::string::npos ||
                            enemy->DriverParam.find("RESPAWNINFINITY") != std::string::npos;
      // A caller is allowed as long as it may not respawn itself.
      if (isCaller && MAP::Spawn::MayRespawn(*enemy)) callers.insert(enemy->NameEn);
    }
  }
  EXPECT_THAT(callers, testing::IsEmpty());
}

// Whoever needs longer for each guest than the bell for the next would stay for ever.
TEST_F(SampleWorld, TheBellRingsOnce) {
  constexpr int kRinger = 211;
  TestRun run;
  run.Enter(23, 1);
  // Enough to live through sixty turns beside the ringer.
  run.player.hitPoint = run.player.maxHitPoint = 99999;
  run.PutEnemy(run.Near(1, 0), kRinger);
  int guests = 0;
  for (int turn = 0; turn < 60; ++turn) {
    for (EnemyClass& enemy : run.enemies.enemyClasses) {
      // Each guest is struck down at the start of the next turn while the ringer is spared. If
      // their deaths made room for new ones, the count would climb past 3.
      if (!enemy.IsDead() && enemy.excelId != kRinger) enemy.AddDamage(&run.player, 99999);
    }
    run.TakeCommands();
    run.Wait();
    guests += std::ranges::count(run.TakeMessages(), Message::EnemyAppearedQuietly);
  }
  EXPECT_EQ(guests, 3);
}

TEST_F(SampleWorld, BossesHitHarderThanTheirGuards) {
  int bosses = 0;
  for (const int id : SampleStageIds()) {
    const auto enemies = EnemiesOf(*stages.GetStageData(id));
    const auto isBoss = [](const auto& enemy) { return enemy->DriverParam.starts_with("BOSS"); };
    // A stage without a boss has nothing to compare; the count at the end makes sure that not all
    // were skipped.
    if (std::ranges::none_of(enemies, isBoss)) continue;
    ++bosses;
    // Compares the attack after the stage's rate is applied. Of equals, max() returns the first,
    // so a guard who is as strong as the boss fails if he is listed before him.
    const auto strongest = std::ranges::max(enemies, {}, [](auto& e) { return e->AttackAdjust; });
    EXPECT_TRUE(isBoss(strongest)) << strongest->NameEn << " on stage " << id;
  }
  EXPECT_GT(bosses, 0);
}

// A guardian may be shot from the corridor, before anybody has come into its room.
TEST_F(SampleWorld, MastersWakeWhenSomebodyComesAndNotAfterTheirDeath) {
  std::set<std::string> houses;
  TestRun run;
  for (const int id : SampleStageIds()) {
    const std::string& param = stages.GetStageData(id)->DriverParam;
    const size_t house = param.find("bossRoomGroupId");
    // The key is the name, 15 characters long, and the five after it, so stages that share a room
    // group are tried once.
    if (house == std::string::npos || !houses.insert(param.substr(house, 20)).second) continue;
    // Changes the start of dungeon 1 in the table, so that Enter(1, 1) below leads to the stage
    // under test.
    stages.GetDungeonData(1)->StartStageId = id;
    const auto enemies = EnemiesOf(*stages.GetStageData(id));
    // Relies on a stage with such a room having a boss in its lists; the result is used without a
    // check for the end.
    const auto& row = *std::ranges::find_if(
        enemies, [](const auto& enemy) { return enemy->DriverParam.starts_with("BOSS"); });
    for (const bool isDead : {false, true}) {
      SCOPED_TRACE("stage " + std::to_string(id) + (isDead ? ", dead" : ", alive"));
      run.Enter(1, 1);
      EnemyClass* master = run.enemies.Find(run.enemies.FindEnemyNo(row->Id));
      ASSERT_TRUE(master);
      // Copied before the master may be killed, so the player walks to the same place in both
      // cases.
      const POINT entry = master->position + POINT(0, 2);
      if (isDead) {
        master->hitPoint = 0;
        // The hit points were set by hand and no blow was struck, so the death has to be reported
        // separately.
        run.playerManager.KilledEnemy(master->enemyNo, true, false);
      }
      run.TakeCommands();
      run.player.hitPoint = run.player.maxHitPoint = 9999;
      run.MovePlayer(entry);
      run.Wait();
      // The variable tells whether the fight has begun: 1 with a living master, 0 with a dead one.
      EXPECT_EQ(MapManager::GetEventCommandVariable("activeboss"), isDead ? 0 : 1);
      EXPECT_THAT(run.TakeMessages(), testing::Not(testing::Contains(Message::MonsterHouse)));
    }
  }
  EXPECT_EQ(houses.size(), 4u);
}

// The dungeons of all NORMAL areas form one row, so the step from the last of an area to the first
// of the next is checked too.
TEST_F(SampleWorld, TheStoryGrowsByEvenSteps) {
  Master::Rows<Master::DungeonData> story;
  for (const auto& [id, area] : stages.areaDataDict) {
    if (area->Kind != "NORMAL") continue;
    story.insert(story.end(), area->dungeons.begin(), area->dungeons.end());
  }
  ASSERT_GT(story.size(), 1u);
  for (size_t i = 1; i < story.size(); ++i) {
    SCOPED_TRACE(story[i]->DescriptionEn);
    // A level that stays the same or falls fails as well as one that leaps.
    EXPECT_THAT(story[i]->RecommendLevel - story[i - 1]->RecommendLevel, testing::AnyOf(2, 3, 4));
    EXPECT_THAT(story[i]->MaxStage - story[i - 1]->MaxStage, testing::AnyOf(0, 1));
  }
}

TEST_F(SampleWorld, SomeVornGivesEachAbility) {
  std::set<int> given;
  for (const auto& [id, card] : Master::VornTemplate::Dict) {
    // Weapon and shield count alike: an ability given by either is enough.
    given.insert({card->WeaponAbilityId, card->ShieldAbilityId});
  }
  for (const auto& [id, ability] : Master::AbilityTemplate::Dict) {
    EXPECT_TRUE(given.contains(id)) << ability->NameEn;
  }
}

TEST_F(SampleWorld, NoTwoVornsHaveTheSameSkill) {
  std::map<std::string, int> owners;
  for (const auto& [id, card] : Master::VornTemplate::Dict) {
    if (card->SkillId == 0) continue;
    const auto& inBattle = *Master::PvpSkill::Dict.At(card->PvpSkillId);
    // The three texts of a vorn share one map with those of all others, so its skill may not equal
    // another's in any form either. It may repeat its own, since the id is compared. The id of the
    // card also finds the enemy row.
    for (const std::string& skill : {Master::ActionSkill::Dict.At(card->SkillId)->Param,
                                     inBattle.Param, tables.GetEnemyData(id)->SkillAttackCommand}) {
      EXPECT_EQ(owners.emplace(skill, id).first->second, id) << skill;
    }
    // The column has no translations.
    EXPECT_THAT(inBattle.SkillTypeIcon, testing::MatchesRegex("[A-Z]+"));
  }
}

}  // namespace
}  // namespace RogueLib
