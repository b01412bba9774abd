/*
 * Tests how MasterDataManager turns packed tables into the static Dict and List collections, and
 * how the texts of a locale get into rows or are picked from them. A test adds its files, chooses
 * a locale if it needs one and calls Bind(), which installs the store and loads it. The
 * collections outlive a test, and a further Bind() fills them with new rows. Tests of single texts
 * make their rows directly, and the last one checks the column lists of all tables.
 */
#include <gmock/gmock.h>

#include "engine/stream/Pool.h"
#include "engine/system/Error.h"
#include "foundation/json/Json.h"
#include "foundation/locale/pqLang.h"
#include "masterdata/TavrolinUtil.h"
#include "masterdata/formats/MasterDataManager.h"
#include "masterdata/formats/MasterTables.h"
#include "masterdata/formats/pqCollectionMod.h"
#include "masterdata/formats/pqGenericMod.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/formats/pqStringTableMod.h"
#include "masterdata/tables/dungeon/Enemy.h"
#include "masterdata/tables/dungeon/EnemyAnim.h"
#include "masterdata/tables/dungeon/EnemyAnimDistance.h"
#include "masterdata/tables/dungeon/EnemyAnimSprite.h"
#include "masterdata/tables/dungeon/Item.h"
#include "masterdata/tables/meta/LoginBonus.h"
#include "masterdata/tables/meta/LoginSheet.h"
#include "masterdata/tables/meta/PvpGrade.h"
#include "masterdata/tables/meta/QuestTemplate.h"
#include "masterdata/tables/meta/UserStatTemplate.h"
#include "masterdata/tables/vorn/AbilityTemplate.h"
#include "masterdata/tables/vorn/ActionSkill.h"
#include "masterdata/tables/vorn/ArmamentTemplate.h"
#include "masterdata/tables/vorn/MonsterLevel.h"
#include "masterdata/tables/vorn/PvpAttribute.h"
#include "masterdata/tables/vorn/PvpSoul.h"
#include "masterdata/tables/vorn/VornTemplate.h"
#include "tests/contentstore/TestStore.h"
#include "tests/masterdata/TestRows.h"

namespace {

using namespace Master;
using engine::Error;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Property;
using testing::Throws;

class MasterDataManagerTest : public testing::Test {
 protected:
  // Destroys the whole scene object that carries the manager, before the store among the members
  // goes.
  ~MasterDataManagerTest() override { manager.Owner().DestroyNow(); }

  void Bind() {
    files.Install();
    manager.Bind();
    engine::Pool::Finish();
  }

  TestStore files;
  MasterDataManager& manager = engine::SceneObject::Create("Tables")->Add<MasterDataManager>();
};

TEST_F(MasterDataManagerTest, FillsWhatRowsKnowBeyondTheirColumns) {
  files.Add("a-pvp_attribute.pb", ListOf<PvpAttribute>({{{"id", "typeA"}}, {{"id", "B"}}}));
  // Both rows have the soul 3, and the lookup must give the first in the file, not the lowest id.
  // Of the attributes only Demon leads to a species here: god stands before it without effect, and
  // dragon has a blank at its end. Columns 1 and 3 of the PvP attributes are filled, so the list
  // holds two entries in column order, without gaps.
  files.Add("a-vorn_template.pb", ListOf<VornTemplate>({{{"id", "9"},
                                                         {"pskill_id", "3"},
                                                         {"attribute", "god"},
                                                         {"attribute", "Demon"},
                                                         {"attribute", "dragon "},
                                                         {"pvp_attribute1", "B"},
                                                         {"pvp_attribute3", "typeA"}},
                                                        {{"id", "2"}, {"pskill_id", "3"}}}));
  // The first row sets only dummy, so its exp is 0. ExpTotal adds up from row to row: 0, 10, 30.
  files.Add("a-monster_level.pb",
            ListOf<MonsterLevel>({{{"dummy", "1"}}, {{"exp", "10"}}, {{"exp", "20"}}}));
  files.Add("a-login_sheet.pb", ListOf<LoginSheet>({{{"id", "S1"}}, {{"id", "S2"}}}));
  // Bonuses gather under the sheet they name, in the order of their list: S1 gets the first and
  // the third.
  files.Add("a-login_bonus.pb", ListOf<LoginBonus>({{{"id", "1"}, {"sheet_id", "S1"}},
                                                    {{"id", "2"}, {"sheet_id", "S2"}},
                                                    {{"id", "3"}, {"sheet_id", "S1"}}}));
  files.Add("a-user_stat_template.pb",
            ListOf<UserStatTemplate>({{{"id", "7"}, {"name", "kills"}}}));
  // An id without a row of its own leads to the next higher one. Sprites have the ids 0, 5 and 10,
  // so 5 finds 5, while 6 finds 10. The attack distance is not set, so it is 0 and finds the row
  // whose id was left out.
  files.Add("a-enemy_anim.pb", ListOf<EnemyAnim>({{{"id", "1"},
                                                   {"attack_anim_id", "5"},
                                                   {"special_anim_id", "6"},
                                                   {"special_distance_id", "6"}}}));
  files.Add("a-enemy_anim_sprite.pb",
            ListOf<EnemyAnimSprite>({{{"table", "a"}}, {{"id", "5"}}, {{"id", "10"}}}));
  files.Add("a-enemy_anim_distance.pb",
            ListOf<EnemyAnimDistance>({{{"table", "1"}}, {{"id", "10"}}}));

  std::shared_ptr<VornTemplate> held;
  // The second round must give the same results with new rows. Anything left from the first would
  // show up as a doubled id or a doubled bonus.
  for (int times = 0; times < 2; ++times) {
    Bind();
    const auto vorn = manager.GetVornDataBySoul(3);
    EXPECT_EQ(vorn->Id, 9);
    EXPECT_EQ(vorn->Species, Species::Demon);
    EXPECT_THAT(vorn->PvpAttributes,
                ElementsAre(PvpAttribute::Dict.At("B"), PvpAttribute::Dict.At("typeA")));
    EXPECT_THAT(VornTemplate::Dict.At(2)->PvpAttributes, IsEmpty());
    EXPECT_EQ(manager.GetVornDataBySoul(4), nullptr);
    EXPECT_EQ(MonsterLevel::List.at(0)->ExpTotal, 0);
    EXPECT_EQ(MonsterLevel::List.at(2)->ExpTotal, 30);
    EXPECT_THAT(LoginSheet::Dict.At("S1")->Bonuses,
                ElementsAre(LoginBonus::List[0], LoginBonus::List[2]));
    EXPECT_EQ(UserStatTemplate::DictByName.At("kills")->Id, 7);
    const auto& animation = EnemyAnim::Dict.At(1);
    EXPECT_EQ(animation->AttackSprite->Id, 5);
    EXPECT_EQ(animation->SpecialSprite->Id, 10);
    EXPECT_EQ(animation->AttackDistance->Id, 0);
    EXPECT_EQ(animation->SpecialDistance->Id, 10);

    // In the first round held is still null, so this says something only in the second.
    EXPECT_NE(held, vorn);
    if (held) {
      EXPECT_EQ(held->PvpAttributes.at(0)->Id, "B");  // rows of the first load live on
    }
    held = vorn;
  }
}

TEST_F(MasterDataManagerTest, FaultsInTheContentReachTheCaller) {
  // Each case breaks one rule, and message is a part of the text that the error must contain. The
  // rules are: ids are unique in a table, a bonus names an existing sheet, a PvP attribute exists,
  // names of statistics are unique, an animation finds its sprites, and every file can be read.
  // The animation leaves its ids at 0, and no sprite is there to be found.
  const struct {
    const char* file;
    std::string rows;
    const char* message;
  } faults[] = {
      {"b-ability_template.pb", ListOf<AbilityTemplate>({{{"id", "1"}}}),
       "Two rows of Master.AbilityTemplate have the id 1"},
      {"b-login_bonus.pb", ListOf<LoginBonus>({{{"sheet_id", "S9"}}}), "S9"},
      {"b-vorn_template.pb", ListOf<VornTemplate>({{{"pvp_attribute0", "none"}}}), "none"},
      {"b-user_stat_template.pb",
       ListOf<UserStatTemplate>({{{"id", "1"}, {"name", "n"}}, {{"id", "2"}, {"name", "n"}}}), "n"},
      {"b-enemy_anim.pb", ListOf<EnemyAnim>({{{"id", "1"}}}), "id 0"},
      {"b-pack_item.pb", "no list", "b-pack_item.pb"},
  };
  for (const auto& [file, rows, message] : faults) {
    TestStore own;
    // This row is in the store for every case. It clashes only with the first, which shows that
    // ids must be unique across the files of a table.
    own.Add("a-ability_template.pb", ListOf<AbilityTemplate>({{{"id", "1"}}}));
    own.Add(file, rows);
    own.Install();
    // Calls the manager itself, because the fixture's Bind() would install its own files over
    // these.
    EXPECT_THAT([&] { manager.Bind(); }, Throws<Error>(Property(&Error::what, HasSubstr(message))));
  }
}

TEST_F(MasterDataManagerTest, PutsTheTextsOfTheLocaleOverTheTables) {
  // The second row has no English text and must keep its base text.
  files.Add("a-ability_template.pb",
            ListOf<AbilityTemplate>({{{"id", "1"}, {"desc", "基"}, {"desc_en", "base"}},
                                     {{"id", "2"}, {"desc", "基"}}}));
  files.Add("a-pvp_grade.pb",
            ListOf<PvpGrade>({{{"reward_desc", "賞"}, {"reward_desc_en", "gift"}}}));
  files.Add("a-pvp_attribute.pb",
            ListOf<PvpAttribute>({{{"id", "a"}, {"name", "火"}, {"name_en", "fire"}}}));
  files.Add("a-action_skill.pb",
            ListOf<ActionSkill>(
                {{{"id", "12"}, {"name", "技"}, {"desc", "技"}}, {{"id", "13"}, {"name", "技"}}}));
  // The patch is keyed by row id. An empty English text still replaces the base text, so the Desc
  // of 12 becomes empty. The rest is skipped without an error: 012 does not count as 12, there is
  // no row 99, abc is no number, and the 4 for row 13 is no object.
  files.Add("pqPatchMasterActiveSkill.txt",
            R"({"12":{"NameEn":"strike","DescEn":""},"012":{"NameEn":"late"},"99":{"NameEn":"x"},)"
            R"("abc":{"NameEn":"x"},"13":4})");
  files.Add("pqAssetText.txt", R"({"火":{"en":"fire"}})");
  Cfs::Cfs::ServeTexts();
  // Must come before Bind(), which writes the English texts into Name and Desc themselves.
  pqLocalization::SetLocale("en");
  Bind();
  EXPECT_EQ(AbilityTemplate::Dict.At(1)->Desc, "base");
  EXPECT_EQ(AbilityTemplate::Dict.At(2)->Desc, "基");
  EXPECT_EQ(PvpGrade::List.at(0)->RewardDesc, "gift");
  EXPECT_EQ(PvpAttribute::Dict.At("a")->Name, "fire");
  EXPECT_EQ(ActionSkill::Dict.At(12)->Name, "strike");
  EXPECT_EQ(ActionSkill::Dict.At(12)->Desc, "");
  EXPECT_EQ(ActionSkill::Dict.At(13)->Name, "技");
  EXPECT_EQ(pqLang::Table().at("火"), "fire");

  // The loaded rows now hold English in their base columns, so the base texts return only with a
  // new load.
  pqLocalization::SetLocale("jp");
  Bind();
  EXPECT_EQ(AbilityTemplate::Dict.At(1)->Desc, "基");
}

TEST_F(MasterDataManagerTest, ShowsTheTextsOfTheLocale) {
  const auto vorn = MakeRow<VornTemplate>({{"name", "竜"}, {"name_en", "dragon"}, {"serif", "我"}});
  const auto quest = MakeRow<QuestTemplate>({{"title", "題"}, {"desc", "説"}, {"desc_en", "text"}});
  const auto enemy =
      MakeRow<Enemy>({{"skill_attack_name", "炎"}, {"skill_attack_name_en", "fire"}});
  const auto soul = MakeRow<PvpSoul>({{"desc", "魂"}, {"desc_en", "soul"}});
  const auto item = MakeRow<Item>({{"name", "草"}, {"description", "草"}, {"desc_en", "a herb"}});
  EXPECT_EQ(pqMasterDataPatch::pqName(*vorn), "竜");
  EXPECT_EQ(pqMasterDataPatch::pqSkillAttackName(*enemy), "炎");
  pqLocalization::SetLocale("en");
  EXPECT_EQ(pqMasterDataPatch::pqName(*vorn), "dragon");
  EXPECT_EQ(pqMasterDataPatch::pqSerif(*vorn), "");  // the column is there, but empty
  // Unlike the serif above, the title falls back to its base text.
  EXPECT_EQ(pqMasterDataPatch::pqTitle(*quest), "題");
  EXPECT_EQ(pqMasterDataPatch::pqDesc(*quest), "text");
  EXPECT_EQ(pqMasterDataPatch::pqDesc(*soul), "soul");
  EXPECT_EQ(pqMasterDataPatch::pqSkillAttackName(*enemy), "fire");
  // pqName() gives the empty English name as it is; pqNameOrBase() is the one that falls back.
  EXPECT_EQ(pqMasterDataPatch::pqName(*item), "");
  EXPECT_EQ(pqMasterDataPatch::pqNameOrBase(*item), "草");
  // An English name given in the row has no effect here. Skills get theirs from the patch file, as
  // the test before shows.
  EXPECT_EQ(pqMasterDataPatch::pqName(*MakeRow<ActionSkill>({{"name", "技"}, {"name_en", "x"}})),
            "技");
  // Changes the row itself, whereas the calls above only pick a text.
  pqMasterDataPatch::pqPatchExcel({item});
  EXPECT_EQ(item->Description, "a herb");

  // Looks words up by what the column holds now. The name is in the table and is replaced, the
  // serif is not and stays.
  const auto words = pqStringTableMod::Create({{"竜", "wyrm"}});
  for (const char* column : {"Name", "Serif"}) words.Translate(Rows<VornTemplate>{vorn}, column);
  EXPECT_EQ(vorn->Name, "wyrm");
  EXPECT_EQ(vorn->Serif, "我");
}

TEST_F(MasterDataManagerTest, NamesWhatMissionsAskFor) {
  files.Add("a-vorn_template.pb",
            ListOf<VornTemplate>({{{"id", "1"}, {"name", "竜"}, {"name_en", "dragon"}},
                                  {{"id", "2"}, {"name", "狼"}}}));
  files.Add("a-armament_template.pb", ListOf<ArmamentTemplate>({{{"id", "3"}, {"name", "sword"}}}));
  pqLocalization::SetLocale("en");
  Bind();
  const auto text = [](const char* json) {
    return TavrolinUtil::MissionJsonToString(Json::parse(json));
  };
  // No row has the id 99, so it is left out, without a stray "or" in front of the next name. Card
  // 2 has no English name and shows its base name. The joined names then fill the outer message.
  EXPECT_EQ(text(R"({"type":"vorn","card_id":[99,1,2]})"),
            "System:MISSION_COND_VORN {dragonSystem:MISSION_COND_VORN_OR {}狼}");
  EXPECT_EQ(text(R"({"type":"arms","arms_ids":[3]})"), "System:MISSION_COND_ARMS {sword}");
}

TEST(MasterTablesTest, EveryRowKnowsItsColumns) {
  for (const MasterTable& table : MasterTable::All()) {
    // Compares addresses, so two tables of the same name would fail here.
    EXPECT_EQ(MasterTable::Find(table.name), &table);
    const auto row = table.create();
    int last = 0;
    for (const Column& column : row->Columns()) {
      // Numbers must rise strictly and start above 0, which also rules out duplicates.
      EXPECT_GT(column.number, last) << table.name;
      last = column.number;
      // The search must lead back to this very column, so no two columns of a table may share a
      // name.
      EXPECT_EQ(row->Columns().Find(column.name), &column) << table.name << ' ' << column.name;
    }
    // Fails for a table without columns, for which the loop above checks nothing.
    EXPECT_GT(last, 0) << table.name;
  }
}

}  // namespace
