/*
 * Checks how a vorn completes itself after being read from the server's JSON. Reading joins the
 * sent numbers with the card template, the level table and the skill tables, and Recalc repeats
 * the work after a field has been changed by hand. Each test fills the static tables it needs
 * first, because the values are worked out while reading.
 */
#include "masterdata/tables/vorn/MonsterLevel.h"
#include "masterdata/tables/vorn/PassiveSkill.h"
#include "masterdata/tables/vorn/PvpSoul.h"
#include "tests/account/AccountTest.h"
#include "tests/support/Expect.h"
#include "tests/support/LogLines.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsNull;
using testing::NotNull;

using MonsterVornTest = AccountTest;

std::shared_ptr<MonsterVorn> Read(const Json& json) {
  return MarloxLib::Qs::JsonUtil::Deserialize<std::shared_ptr<MonsterVorn>>(json);
}

TEST_F(MonsterVornTest, WorksOutWhatTheServerDoesNotSay) {
  Master::Rows<Master::MonsterLevel> levels;
  // The list is indexed by level, so it needs a row for level 0. Level n starts at n * 100
  // experience.
  for (int32_t level = 0; level < 13; ++level) {
    levels.push_back(std::make_shared<Master::MonsterLevel>());
    levels.back()->ExpTotal = level * 100;
  }
  Master::MonsterLevel::List = levels;
  auto& card = *Master::VornTemplate::Dict.Find(1);
  card.MaxHp = 900;
  card.BurstHpRate = 150;
  // Two steps are named, but neither has a row in the limit break table.
  card.LimitBreakTypeList = {"a", "b"};

  auto vorn =
      Read({{"id", 1}, {"card_id", 1}, {"level", 10}, {"exp", 1025}, {"plus_hp", 3}, {"hp", 1}});
  // The sent hp of 1 is ignored: 900 from the card plus the bonus of 3. The burst rate of 150 then
  // gives 1354.5, which is cut to 1354.
  EXPECT_EQ(vorn->Hp, 903);
  EXPECT_EQ(vorn->BurstedHp(), 1354);
  // Level 10 runs from 1000 to 1100, and 1025 is a quarter of the way.
  EXPECT_EQ(vorn->ExpRate(), 0.25f);
  EXPECT_TRUE(vorn->LimitBreakReady());

  LogLines warnings(engine::LogKind::Warning);
  // Level 11 lies past the top of a vorn without limit breaks, so the first step, a, is looked up;
  // its missing row is logged and does not throw.
  vorn->ParamsOfLevel(11);
  EXPECT_THAT(warnings.Take(), testing::Contains("Cannot find limit break type a"));

  vorn->LimitBreakCount = 2;
  // MaxLevel depends on LimitBreakCount, but setting the count alone changes nothing until Recalc
  // runs. At level 10 of 20 the vorn is no longer ready.
  vorn->Recalc();
  EXPECT_EQ(vorn->MaxLevel, 20);
  EXPECT_FALSE(vorn->LimitBreakReady());
  vorn->Level = 22;  // more than it can have
  vorn->Recalc();
  EXPECT_EQ(vorn->Level, 20);
  EXPECT_FALSE(vorn->LimitBreakReady()) << "no step is left";
  // Level 20 has no row in the list, which ends at 12, and a very large number is given instead of
  // a failure.
  EXPECT_EQ(vorn->ExpNextLevel, 99999999);
  EXPECT_THAT(vorn->ToString(), HasSubstr(" Hp:903 "));
}

TEST_F(MonsterVornTest, FindsItsSouls) {
  const auto passive = [](const char* id, const char* soul) {
    return MakeRow<Master::PassiveSkill>({{"id", id}, {"pvp_soul_no", soul}});
  };
  Master::PassiveSkill::Dict = Master::RowDict<int32_t, Master::PassiveSkill>(
      Master::Rows<Master::PassiveSkill>{passive("5", "50"), passive("6", "0")});
  Master::PvpSoul::Dict = Master::RowDict<int32_t, Master::PvpSoul>(
      Master::Rows<Master::PvpSoul>{MakeRow<Master::PvpSoul>({{"id", "50"}})});
  const auto vorn = Read({{"card_id", 2},
                          {"level", 1},
                          {"custom_soul1", 6},
                          {"custom_soul2", 7},
                          {"custom_soul4", 5}});
  // There is no custom_soul3, and the list closes the gap, so positions here are not the numbers
  // in the JSON keys.
  EXPECT_THAT(vorn->CustomSoulIds, ElementsAre(6, 7, 5));
  EXPECT_EQ(vorn->CustomSouls.at(1), nullptr) << "it has no row";
  EXPECT_EQ(vorn->CustomSouls.at(2)->Id, 5);
  // Soul 6 has a row whose pvp_soul_no is 0, so it keeps a place with a null soul. Soul 7 has no
  // row at all and takes no place, which makes this list shorter than CustomSouls.
  EXPECT_THAT(vorn->PvpSoulIds, ElementsAre(0, 50));
  EXPECT_THAT(vorn->PvpSouls, ElementsAre(IsNull(), NotNull()));
}

TEST_F(MonsterVornTest, AnotherCardStandsInForAMissingOne) {
  // Card 77 has no row, so the vorn takes card 11001. As the tables lack that one too, the
  // template ends as the default instance, not null.
  const auto vorn = MonsterVorn::FromCardId(77);
  EXPECT_EQ(vorn->CardId, 11001);
  EXPECT_EQ(vorn->Template, Master::VornTemplate::DefaultInstance())
      << "not even that one is there";
}

}  // namespace
