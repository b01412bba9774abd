/*
 * Tests the rows of the dungeon tables where they do more than hold columns: caps on experience
 * and gold, missions and item parameters kept as JSON, stage names with backgrounds, and enemies
 * scaled for a stage. The rows are filled by hand and no table is loaded. Several tests change one
 * row step by step, so later checks rest on the values set before.
 */
#include <gtest/gtest.h>

#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "masterdata/tables/dungeon/DungeonData.h"
#include "masterdata/tables/dungeon/Enemy.h"
#include "masterdata/tables/dungeon/Item.h"
#include "masterdata/tables/dungeon/StageData.h"

using namespace Master;

namespace {

TEST(DungeonDataTest, CapsFollowTheRowAndTheSettings) {
  DungeonData dungeon;
  dungeon.Exp = 1000;
  // Without a MaxExp of its own, the cap is four times Exp, but never more than 1500000.
  EXPECT_EQ(dungeon.GetStageMaxExp(), 4000);
  dungeon.MaxExp = 2000000;
  EXPECT_EQ(dungeon.GetStageMaxExp(), 1500000);
  dungeon.MaxExp = 0;
  // Four times this is 6000000000, which does not fit 32 bits, so the product must not wrap before
  // it is capped.
  dungeon.Exp = 1500000000;
  EXPECT_EQ(dungeon.GetStageMaxExp(), 1500000);
  EXPECT_EQ(dungeon.GetStageMaxGold(), 0);
  dungeon.MaxGold = 5000;
  EXPECT_EQ(dungeon.GetStageMaxGold(), 5000);
  Configure::Parse("Stage.MaxGold=3000");
  // The setting is below the row's 5000 and wins over it.
  EXPECT_EQ(dungeon.GetStageMaxGold(), 3000);
}

TEST(DungeonDataTest, MissionsAreAListOfObjects) {
  DungeonData dungeon;
  EXPECT_TRUE(dungeon.mission_jobject().is_null());
  dungeon.Mission = R"({"type":"cost","val":3})";
  // A single object is wrapped into a list. The size is 1, where the object itself would have 2
  // for its two keys.
  EXPECT_EQ(dungeon.mission_jobject().size(), 1u);
  dungeon.Mission = R"([{"type":"cost"},{"type":"item"}])";
  EXPECT_EQ(dungeon.mission_jobject()[1]["type"], "item");
  // A blank before the bracket is refused, as are entries that are no objects and text that is cut
  // off.
  for (const char* broken : {" [{}]", "[1]", "{"}) {
    dungeon.Mission = broken;
    EXPECT_ANY_THROW(dungeon.mission_jobject()) << broken;
  }
}

TEST(StageDataTest, BaseNameHoldsAMapAndBackgrounds) {
  using Names = std::optional<std::vector<std::string>>;
  // The part before the first comma is the map, the rest are backgrounds. No comma means no list
  // at all, while a comma at the end gives a list with one empty name.
  const struct {
    const char* text;
    const char* map;
    Names backgrounds;
  } cases[] = {{"", "", {}},
               {"cave", "cave", {}},
               {"cave,sky", "cave", Names({"sky"})},
               {"cave,,sky", "cave", Names({"", "sky"})},
               {",sky", "", Names({"sky"})},
               {"cave,", "cave", Names({""})}};
  for (const auto& one : cases) {
    StageData stage;
    stage.BaseName = one.text;
    EXPECT_EQ(stage.PrimaryBaseName(), one.map) << one.text;
    EXPECT_EQ(stage.bgNameList(), one.backgrounds) << one.text;
    EXPECT_EQ(stage.isMultiBaseName(), one.backgrounds.has_value()) << one.text;
  }
}

TEST(ItemTest, ParametersDecideWhatAFolderDoes) {
  Item item;
  EXPECT_TRUE(item.IsTakeFromFolder());
  EXPECT_EQ(item.ActionCommand("throw"), nullptr);
  item.SetParamJson(Json::parse(R"( { "property" : { "put_on": "lost", "throw": "not",
      "take_from_folder": false }, "action": { "broken": {"type": "x"} } } )"));
  // Param keeps the JSON as compact text, with the keys in the order they were given.
  EXPECT_EQ(item.Param, R"({"property":{"put_on":"lost","throw":"not","take_from_folder":false},)"
                        R"("action":{"broken":{"type":"x"}}})");
  EXPECT_EQ(item.IfPutOn(), Item::ACTION_PUTON_TYPE::LOST);
  EXPECT_EQ(item.IfThrow(), Item::ACTION_THROW_TYPE::NOT);
  EXPECT_FALSE(item.IsTakeFromFolder());
  EXPECT_EQ((*item.ActionCommand("broken"))["type"], "x");
  EXPECT_EQ(item.ActionCommand("throw"), nullptr);

  item.SetParam(R"({"property":{"put_on":null}})");
  EXPECT_EQ(item.IfPutOn(), Item::ACTION_PUTON_TYPE::NONE);
  // Text that starts like JSON but is broken throws and leaves the old parameters in place. Text
  // that does not look like JSON is accepted and has no parameters.
  EXPECT_ANY_THROW(item.SetParam("{broken"));
  EXPECT_EQ(item.Param, R"({"property":{"put_on":null}})");
  item.SetParam("plain");
  EXPECT_TRUE(item.ParamJson()->empty());
}

TEST(ItemTest, KindsAreToldByWholeTexts) {
  Item item;
  item.FittingType = "money";
  EXPECT_TRUE(item.IsGold());
  // A fitting type of money is not enough once Type says ITEM.
  item.Type = "ITEM";
  EXPECT_FALSE(item.IsGold());
  item.FittingType = "ex_stack_item";
  EXPECT_FALSE(item.IsInEx());
  item.Attribute = "special";
  EXPECT_FALSE(item.IsSpecialSkill());
  // The attribute alone does not make a special skill; the specials must be there too, though
  // their list may be empty.
  item.SetParam(R"({"specials":[]})");
  EXPECT_TRUE(item.IsSpecialSkill());
}

TEST(EnemyTest, IsScaledForAStage) {
  const auto enemy = std::make_shared<Enemy>();
  enemy->HitPoint = 7;
  enemy->AttackAdjust = 3;
  enemy->DefenseAdjust = 2;
  enemy->Experience = 5;
  enemy->ExtraData = "a";

  // Results are cut, not rounded: 7 * 1.5 = 10.5 gives 10, and gold of 10-15 gives 15-22. The word
  // notMagnificationHP keeps the hit points only as a whole entry, so with :1 added they do grow.
  // A letter after the rate replaces ExtraData, and for sd the last one counts. A letter alone
  // leaves the numbers as they are. Gold that is no full range stays as written, and values too
  // large stop at the 32-bit maximum.
  const struct {
    const char* rate;
    const char* driverParam;
    const char* gold;
    int32_t hitPoint, attack, defense, experience;
    const char* scaledGold;
    const char* extraData;
  } cases[] = {
      {"1.5", "", "10-15", 10, 4, 3, 7, "15-22", "a"},
      {"0.5", "", "3", 3, 1, 1, 2, "1", "a"},
      {"2", "FLY,notMagnificationHP", "", 7, 6, 4, 10, "", "a"},
      {"2", "notMagnificationHP:1", "10-", 14, 6, 4, 10, "10-", "a"},
      {"1d", "", "3", 7, 3, 2, 5, "3", "d"},
      {"2 d", "", "3", 14, 6, 4, 10, "6", "d"},
      {"2sd", "", "3", 14, 6, 4, 10, "6", "d"},
      {"s", "", "3", 7, 3, 2, 5, "3", "s"},
      {"9999999999", "", "3", 2147483647, 2147483647, 2147483647, 2147483647, "2147483647", "a"},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.rate);
    enemy->DriverParam = c.driverParam;
    enemy->DropGold = c.gold;
    const auto scaled = enemy->UpdateMagnification(c.rate);
    EXPECT_EQ(scaled->HitPoint, c.hitPoint);
    EXPECT_EQ(scaled->AttackAdjust, c.attack);
    EXPECT_EQ(scaled->DefenseAdjust, c.defense);
    EXPECT_EQ(scaled->Experience, c.experience);
    EXPECT_EQ(scaled->DropGold, c.scaledGold);
    EXPECT_EQ(scaled->ExtraData, c.extraData);
    // The scaled enemy is a copy, so the row in the table can serve other stages.
    EXPECT_EQ(enemy->HitPoint, 7);
  }
  // A rate that changes nothing or cannot be read returns the same object, not an equal copy.
  // Exponents and inf do not count as rates.
  for (const char* nothing : {"", "1", "0", "-2", "1e5", "inf", "much"}) {
    EXPECT_EQ(enemy->UpdateMagnification(nothing), enemy) << nothing;
  }
}

}  // namespace
