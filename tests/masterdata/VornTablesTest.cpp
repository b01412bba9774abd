/*
 * Checks how rows of the vorn tables turn the texts and numbers of their columns into parsed
 * objects, sums, traits, levels and dates. Some rows are made from column texts with MakeRow,
 * others are filled field by field. Where a table keeps its rows in a static member, the test
 * fills it itself, and the content stays there afterwards. ErrorLines gathers the logged errors,
 * so that a test can count them.
 */
#include <gmock/gmock.h>

#include "engine/system/Clock.h"
#include "engine/system/Error.h"
#include "engine/system/Log.h"
#include "foundation/json/Json.h"
#include "masterdata/tables/vorn/ActionSkill.h"
#include "masterdata/tables/vorn/ArmamentTemplate.h"
#include "masterdata/tables/vorn/LimitBreakType.h"
#include "masterdata/tables/vorn/MonsterLevel.h"
#include "masterdata/tables/vorn/PassiveSkill.h"
#include "masterdata/tables/vorn/PvpAttribute.h"
#include "masterdata/tables/vorn/PvpSkill.h"
#include "masterdata/tables/vorn/PvpSoul.h"
#include "masterdata/tables/vorn/PvpUnificationRule.h"
#include "masterdata/tables/vorn/VornTemplate.h"
#include "tests/masterdata/TestRows.h"

namespace {

using namespace Master;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Pair;

// The errors that are logged while it lives.
class ErrorLines {
 public:
  ~ErrorLines() { engine::Log::RemoveListener(number_); }
  const std::vector<std::string>& All() {
    engine::Log::Deliver();
    return lines_;
  }

 private:
  std::vector<std::string> lines_;
  // Declared after lines_, so the list exists before the listener can add to it; the destructor
  // takes the listener away before the list goes.
  int number_ = engine::Log::AddListener(
      [this](std::string_view text, std::string_view, engine::LogKind kind) {
        if (kind == engine::LogKind::Error) lines_.emplace_back(text);
      });
};

// A turn is lost with each level after the first, even below zero: 10 - 11 is -1 at level 12. The
// experience is 200 at level 8 and still at 12. Fractions are cut toward zero: at the ratio of 25
// to 20, a rate of 7 comes to 8.75 and gives 8, and -7 gives -8.
TEST(ActionSkillTest, ChargesAndLearnsByLevel) {
  ActionSkill skill;
  skill.BaseTurn = 10;
  skill.SkillLevelRate2 = 2;
  const struct {
    int32_t rate, level, turn, exp;
  } cases[] = {{20, 1, 10, 25}, {20, 8, 3, 200}, {20, 12, -1, 200},
               {7, 1, 10, 8},   {-7, 1, 10, -8}, {0, 5, 6, 0}};
  for (const auto& [rate, level, turn, exp] : cases) {
    skill.SkillLevelRate = rate;
    EXPECT_EQ(skill.GetTurn(level), turn) << level;
    EXPECT_EQ(skill.GetExpMax(level), exp) << rate << " at " << level;
  }
}

TEST(PassiveSkillTest, KeepsTheObjectsOfBothVariants) {
  const auto skill = MakeRow<PassiveSkill>(
      {{"param", "  {\"on_kill\":{\"prob\":5}}"}, {"burst_param", "KILLDRAIN"}});
  const auto param = skill->ParamWithBurst(false);
  ASSERT_TRUE(param);
  EXPECT_EQ((*param)["on_kill"]["prob"], 5);
  EXPECT_EQ(skill->ParamWithBurst(true), nullptr);
  // The object is parsed once and kept: a later change of the text isn't seen, and the same
  // pointer comes back.
  skill->Param = "{}";
  EXPECT_EQ(skill->ParamWithBurst(false), param);
}

TEST(PassiveSkillTest, OneBadTextDoesNotSilenceTheOther) {
  ErrorLines errors;
  const auto skill = MakeRow<PassiveSkill>(
      {{"id", "12"}, {"param", "{on_kill"}, {"burst_param", "{\"on_heal\":1}"}});
  // Asking twice shows that a failure is remembered too: the log gets one line, not one per call.
  for (int times = 0; times < 2; ++times) {
    EXPECT_EQ(skill->ParamWithBurst(false), nullptr);
    EXPECT_NE(skill->ParamWithBurst(true), nullptr);
  }
  EXPECT_THAT(errors.All(), ElementsAre(HasSubstr("Master.PassiveSkill 12, Param")));
}

TEST(PvpSkillTest, ReportsABadParameterOnce) {
  ErrorLines errors;
  const auto good = MakeRow<PvpSkill>({{"param", "{\"provided\":[]}"}});
  const auto bad = MakeRow<PvpSkill>({{"id", "3"}, {"param", "fire"}});
  // A row without a param also gives null, but that is no error and logs nothing.
  const auto empty = MakeRow<PvpSkill>({});
  for (int times = 0; times < 2; ++times) {
    EXPECT_EQ(good->ParamJson()->count("provided"), 1);
    EXPECT_EQ(bad->ParamJson(), nullptr);
    EXPECT_EQ(empty->ParamJson(), nullptr);
  }
  EXPECT_THAT(errors.All(), ElementsAre(HasSubstr("Master.PvpSkill 3")));
}

TEST(PvpSoulTest, AddsUpItsChanges) {
  OrderedMap<std::string, int32_t> sums;
  // Blanks and a plus sign are allowed, so ATTACK_UP is 10 + 5. Pieces that are empty, have no
  // colon or two, or whose number doesn't fit an int32_t are skipped and leave no entry, while
  // SNEAK:0 does leave one.
  MakeRow<PvpSoul>(
      {{"param", "HP_UP:-10,ATTACK_UP:10,, FLY,ATTACK_UP: +5 ,A:1:2,B:x, C:99999999999"}})
      ->AddChangesTo(sums);
  MakeRow<PvpSoul>({{"param", "SNEAK:0,HP_UP:4"}})->AddChangesTo(sums);
  EXPECT_THAT(sums, ElementsAre(Pair("HP_UP", -6), Pair("ATTACK_UP", 15), Pair("SNEAK", 0)));
}

TEST(PvpUnificationRuleTest, KnowsItsTraitAndWhetherItIsEnabled) {
  using Trait = PvpUnificationRule::Trait;
  const struct {
    const char* cond;
    Trait trait;
    const char* word;
  } cases[] = {{"PROPERTY:fire", Trait::Property, "fire"},
               {"driverParam:FLY", Trait::DriverParam, "FLY"},
               {"raceType:dragon", Trait::RaceType, "dragon"},
               {"property:FIRE", Trait::None, ""},
               {"raceType", Trait::None, ""},
               {"raceType:a:b", Trait::None, ""},
               {"", Trait::None, ""}};
  // Exactly one colon and the exact case of the trait's name are needed; otherwise the trait is
  // None and the word is empty too.
  for (const auto& [cond, trait, word] : cases) {
    const auto condition = MakeRow<PvpUnificationRule>({{"cond", cond}})->ParseCond();
    EXPECT_EQ(condition.trait, trait) << cond;
    EXPECT_EQ(condition.word, word) << cond;
  }

  Rows<PvpUnificationRule> rules;
  for (const char* id : {"2", "30", "4"})
    rules.push_back(MakeRow<PvpUnificationRule>({{"id", id}}));
  PvpUnificationRule::Dict = decltype(PvpUnificationRule::Dict)(rules);
  // The repeated 2 gives one row, and x and 9, which have no row, are passed over. Rule 30 comes
  // before rule 2, though 2 is named first.
  EXPECT_THAT(PvpUnificationRule::Enabled("2, 30,x,9,2"), ElementsAre(rules[1], rules[0]));
  EXPECT_THAT(PvpUnificationRule::Enabled(""), IsEmpty());
}

TEST(PvpAttributeTest, ShowsAMarkAndPictures) {
  const auto first = MakeRow<PvpAttribute>({{"id", "Type_god"}, {"image", "icon.png"}});
  const auto second = MakeRow<PvpAttribute>({{"id", "a_type"}});
  const auto third = MakeRow<PvpAttribute>({{"id", "type"}});
  // The search minds case, so Type_god doesn't count, and the first match wins over a later id
  // that is exactly "type".
  EXPECT_EQ(PvpAttribute::TypeMark({first, second, third}), second);
  EXPECT_EQ(PvpAttribute::TypeMark({first}), nullptr);
  EXPECT_EQ(first->SpriteName(), "icon");
}

TEST(ArmamentTemplateTest, NumbersElementsByTheirExactNames) {
  EXPECT_EQ(ArmamentTemplate::GetProperty(" DARK "), 5);
  EXPECT_EQ(ArmamentTemplate::GetProperty("FIRE"), 1);
  for (const char* none : {"NONE", "fire", "5", ""}) {
    EXPECT_EQ(ArmamentTemplate::GetProperty(none), 0) << none;
  }
}

TEST(MonsterLevelTest, FindsLevelsByExperience) {
  MonsterLevel::List.clear();
  EXPECT_EQ(MonsterLevel::ExpOfLevel(0), 99999999);
  // The place in the list is the level, so the first 0 only fills place 0: level 2 begins at 10
  // and level 3 at 30. Levels outside the list cost 99999999.
  for (const int32_t total : {0, 0, 10, 30}) {
    MonsterLevel::List.push_back(std::make_shared<MonsterLevel>());
    MonsterLevel::List.back()->ExpTotal = total;
  }
  EXPECT_EQ(MonsterLevel::ExpOfLevel(2), 10);
  EXPECT_EQ(MonsterLevel::ExpOfLevel(3), 30);
  EXPECT_EQ(MonsterLevel::ExpOfLevel(4), 99999999);
  EXPECT_EQ(MonsterLevel::ExpOfLevel(-1), 99999999);
  EXPECT_EQ(MonsterLevel::LevelOfExp(29), 2);
  EXPECT_EQ(MonsterLevel::LevelOfExp(30), 3);
}

TEST(LimitBreakTypeTest, AddsUpStepsAndNamesMaterials) {
  LimitBreakType type;
  type.HpList = {1, 2, 4, 8, 16};
  type.Items2List = {1, 1, 2};
  // Step 2 adds the first two entries, 1 + 2; step 7 lies past the end and gives the whole sum,
  // 31.
  EXPECT_EQ(type.HpTable(-1), 0);
  EXPECT_EQ(type.HpTable(2), 3);
  EXPECT_EQ(type.HpTable(7), 31);
  EXPECT_EQ(type.AttackTable(3), 0);
  EXPECT_EQ(&type.Items(2), &type.Items2List);
  EXPECT_THAT(type.Items(6), IsEmpty());
}

TEST(VornTemplateTest, LabelsRaritiesAndReadsOpeningDates) {
  VornTemplate vorn;
  EXPECT_EQ(vorn.RarityString(), "");
  EXPECT_EQ(vorn.OpenAtDate().ticks, 0);
  vorn.Rarity = 4;
  EXPECT_EQ(vorn.RarityString(), "R+");
  vorn.Rarity = 7;
  EXPECT_THROW(vorn.RarityString(), engine::Error);

  const auto date = [&vorn](const char* text) {
    vorn.OpenAt = text;
    return vorn.OpenAtDate();
  };
  EXPECT_EQ(date("2017/3/1"), *DateTime::Of(2017, 3, 1));
  EXPECT_EQ(date("2017-03-01 12:30"), *DateTime::Of(2017, 3, 1, 12, 30));
  EXPECT_EQ(date("2017-03-01T12:00Z"), date("2017-03-01T14:00+02:00"));
  EXPECT_EQ(date("2017-03-01T12:00Z ").kind, DateTime::Kind::Local);
  EXPECT_THROW(date("03/01/2017"), engine::Error);

  // In Japan a day begins nine hours before that of the server.
  engine::Clock::SetUtcNowTicks(0, 9 * DateTime::kTicksPerHour);
  vorn.OpenAt = "2017-03-01";
  // Midnight of 1 March is 15:00 UTC on 28 February there, and the opening moment itself counts as
  // open.
  EXPECT_TRUE(vorn.IsOpen(*DateTime::Parse("2017-02-28T15:00Z")));
  EXPECT_FALSE(vorn.IsOpen(*DateTime::Parse("2017-02-28T14:59Z")));
  engine::Clock::Reset();
}

}  // namespace
