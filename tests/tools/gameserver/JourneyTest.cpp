// The sample game as a whole: what it shows can be had, and its story can be played through.

#include <set>

#include "masterdata/tables/core/ColumnTexts.h"
#include "masterdata/tables/meta/QuestTemplate.h"
#include "masterdata/tables/vorn/ArmamentTemplate.h"
#include "masterdata/tables/vorn/VornTemplate.h"
#include "tests/tools/gameserver/ServerTest.h"

namespace {

using gameserver::Reward;
using gameserver::World;

class Journey : public ServerTest {
 protected:
  // Lists the dungeons area by area, in the order of the tables. Change serves only to reach the
  // world's tables through an account; nothing in the account is altered.
  Master::Rows<Master::DungeonData> Story() {
    Master::Rows<Master::DungeonData> story;
    server.Change([&](Account& me) {
      for (const auto& area : me.world.tables.story) {
        story.insert(story.end(), area->dungeons.begin(), area->dungeons.end());
      }
    });
    return story;
  }
};

// All vorns and armaments that a player can come by.
class Goods {
 public:
  // Collects from every source that counts as a way to come by something: the starting gift,
  // dungeons, offers, quests, treasure and the premium draw. A new kind of source has to be added
  // here, or what only it brings is reported as out of reach.
  explicit Goods(const World& world) : world_(world) {
    Add(Reward::Of(*world.numbers.StartingGift));
    for (const auto& [id, dungeon] : world.tables.dungeons) AddLoot(*dungeon);
    for (const auto& [id, offer] : world.rules.offers) Add(Reward::OfText(offer->Action));
    for (const auto& [id, quest] : Master::QuestTemplate::Dict) Add(Reward::Of(*quest->Reward));
    for (const auto& box : world.rules.treasure) Add(Reward::Of(*box->Reward));
    const std::vector<int32_t>& odds = world.rules.draws.At("PREMIUM")->OddsList;
    for (const auto& [id, card] : Master::VornTemplate::Dict) {
      const bool isFighter = card->SkillId != 0 && card->LimitBreakItem == 0;
      // The odds are listed by rarity from 1 up. With 0,0,55,30,12,3 a card of rarity 3 has 55 and
      // counts, while one of rarity 1 or 2 has 0 and must come from elsewhere. A rarity beyond the
      // list makes `at` throw.
      if (isFighter && odds.at(size_t(card->Rarity - 1)) > 0) cards.insert(id);
    }
  }

  std::set<int32_t> cards, arms;

 private:
  void Add(const Reward& reward) {
    for (const auto& card : reward.Cards) cards.insert(card->CardId);
    for (const auto& arm : reward.Arms) arms.insert(arm->ArmId);
  }

  // Enemies count as cards wherever they appear. The armaments of a dungeon's loot count only if
  // one of its stages can drop an armament at all; without such a stage the list would promise
  // what nobody gets.
  void AddLoot(const Master::DungeonData& dungeon) {
    const auto loot = world_.rules.loot.Find(dungeon.Id);
    for (const auto& stage : world_.tables.StagesOf(dungeon)) {
      for (const auto& enemy : world_.tables.EnemiesOf(*stage)) cards.insert(enemy->CardId);
      if (loot && HasArmaments(*stage)) arms.insert(loot->ArmsList.begin(), loot->ArmsList.end());
    }
  }

  // Items whose id begins with A stand for armaments. One in any list of the set is enough, and a
  // stage without a known set has none.
  bool HasArmaments(const Master::StageData& stage) const {
    const auto set = world_.tables.spawnSets.Find(stage.ItemSetId);
    return set && std::ranges::any_of(set->ItemSetsList, [](const auto& list) {
             return std::ranges::any_of(list->ItemsList,
                                        [](const auto& item) { return item->Id.starts_with('A'); });
           });
  }

  // Only borrowed, so Goods must be used up within the call of Change that lends the world.
  const World& world_;
};

TEST_F(Journey, EveryVornAndArmamentCanBeHad) {
  server.Change([](Account& me) {
    const Goods goods(me.world);
    for (const auto& [id, card] : Master::VornTemplate::Dict) {
      // Cards marked as not in use may be out of reach.
      EXPECT_TRUE(card->Unuse || goods.cards.contains(id)) << card->NameEn;
    }
    for (const auto& [id, arm] : Master::ArmamentTemplate::Dict) {
      const bool isGem = arm->Kind == "M";  // these are taken out of weapons and shields
      EXPECT_TRUE(isGem || goods.arms.contains(id)) << arm->NameEn;
    }
  });
}

TEST_F(Journey, NothingIsSoldThatComesHomeOrThrownWithAllOfItsKind) {
  server.Change([](Account& me) {
    for (const auto& [id, item] : me.world.tables.items) {
      const std::string& kind = item->FittingType;
      EXPECT_TRUE(item->Price == 0 || (kind != "armament" && kind != "ex_stack_item"))
          << item->NameEn;
      // An item with a merge count of 0 passes whatever its kind; the same holds above for a price
      // of 0.
      EXPECT_TRUE(item->MergeCount == 0 || kind != "stone") << item->NameEn;
    }
  });
}

TEST_F(Journey, EveryClimbBringsSomethingForItsClear) {
  server.Change([](Account& me) {
    for (const auto& [id, dungeon] : me.world.tables.dungeons) {
      const auto area = dungeon->area.lock();
      // A dungeon may belong to no area, as the link to it is weak; such a one is passed over like
      // those of other kinds.
      if (!area || area->Kind != "SOLODUEL") continue;
      EXPECT_FALSE(me.Clear(*dungeon).StackItems.empty()) << dungeon->DescriptionEn;
    }
  });
}

TEST_F(Journey, EveryMissionPaysSomething) {
  server.Change([](Account& me) {
    for (const auto& [id, dungeon] : me.world.tables.dungeons) {
      for (int32_t index = 0; index < std::ssize(dungeon->mission_jobject()); ++index) {
        // Counted anew for each mission, because all of them pay into the same account and the
        // presents pile up.
        const size_t before = me.presents.All().size();
        me.Achieve(*dungeon, {index});
        EXPECT_GT(me.presents.All().size(), before) << "mission " << index << " of " << id;
      }
    }
  });
}

// Somebody quick and unlucky: a minute a floor, every dungeon lost once, no lunch, and no
// experience but that of the clear.
TEST_F(Journey, TheFirstHourNeverWaitsForStamina) {
  int minutes = 0;
  for (const auto& dungeon : Story()) {
    SCOPED_TRACE(dungeon->DescriptionEn);
    // The lost run comes first and is simply one without a result: it costs its start and its time
    // but brings no experience. A dungeon of 5 floors thus takes 10 minutes in all.
    for (const bool isWon : {false, true}) {
      if (minutes >= 60) return;
      const Json start = game("game/start", {{"dungeon_id", dungeon->Id}});
      minutes += dungeon->MaxStage;
      server.PassTime(dungeon->MaxStage * DateTime::kTicksPerMinute);
      if (isWon) game("game/result", ResultOf(dungeon->Id, start, {{"exp", dungeon->Exp}}));
    }
  }
  // Reached only if the story ends before the hour does, in which case the test has not covered
  // what it promises.
  ADD_FAILURE() << "the story is over after " << minutes << " minutes";
}

TEST_F(Journey, QuestsOfTheStoryNameAndOpenTheDungeonThatFulfilsThem) {
  int quests = 0;
  int32_t place = 0;
  for (const auto& dungeon : Story()) {
    // Stamina is not the matter here, so it is refilled before each dungeon to keep it from
    // stopping the story.
    server.Change([](Account& me) { me.StaminaReserve().Fill(); });
    Clear(dungeon->Id);
    ++place;
    server.Change([&](Account& me) {
      // Each first clear must raise the count by exactly one, since the quests below are matched
      // to dungeons by this number: a quest for 3 clears belongs to the third dungeon.
      ASSERT_EQ(gameserver::CountOf(me.Stats, "story_clear"), place);
      for (const auto& [id, quest] : Master::QuestTemplate::Dict) {
        if (quest->CondStat != "story_clear" || quest->CondNum != place) continue;
        ++quests;
        // Drops the first word and keeps the space after it, so that "A B C" becomes " B C". A
        // description without a space would make substr throw.
        const std::string name = dungeon->DescriptionEn.substr(dungeon->DescriptionEn.find(' '));
        EXPECT_THAT(quest->DescEn, testing::HasSubstr(name));
        EXPECT_THAT(quest->Desc, testing::HasSubstr(dungeon->Description));
        EXPECT_EQ(quest->Url(), "/dungeon?area_id=" + std::to_string(dungeon->area.lock()->Id));
      }
    });
  }
  // Without a single quest of this kind the loop would pass without having compared anything.
  EXPECT_GT(quests, 0);
}

}  // namespace
