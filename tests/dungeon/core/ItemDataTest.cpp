/*
 * Checks an item's durability, its parameters, its shown name and its chances of being stolen or
 * released. The fixture adds three kinds of item to a TestRun's content; tests then edit those
 * rows and make items that point to them by id. Names depend on whether the kind is identified,
 * and the chances depend on the container that parentNo leads to.
 */
#include <gtest/gtest.h>

#include "dungeon/core/items/ItemData.h"
#include "foundation/ports/ScriptHooks.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "tests/dungeon/support/TestRun.h"

namespace RogueLib {
namespace {

class ItemData : public testing::Test {
 protected:
  static MAP::ITEM::DATA Make(const Master::Item& row) {
    MAP::ITEM::DATA item;
    item.excelId = row.Id;
    return item;
  }

  ItemData() {
    for (const char* code : {"ARROW", "BOX", "SACK"}) run.content->NewItem(code);
  }

  TestRun run;
};

TEST_F(ItemData, WearsBetweenItsBounds) {
  struct {
    // Durability stays within 0 and 99. A loss is answered as a positive amount, 5 here, and a
    // value of 100 is pulled to 99 even by a change of 0, with the answer -1.
    int before, change, after, answer;
  } const cases[] = {{5, -10, 0, 5}, {95, 10, 99, 4}, {50, 3, 53, 3}, {100, 0, 99, -1}};
  for (const auto& c : cases) {
    MAP::ITEM::DATA item;
    item.durability = c.before;
    EXPECT_EQ(item.AddDurability(c.change), c.answer);
    EXPECT_EQ(item.durability, c.after);
  }
}

TEST_F(ItemData, KeepsParametersAsTextAndObject) {
  MAP::ITEM::DATA item;
  item.SetParam(R"({"a": true})");
  EXPECT_TRUE(item.IsValue("a"));
  const MAP::ITEM::DATA copy = item;
  const auto clone = item.Clone();
  item.SetParam("plain");
  EXPECT_TRUE(copy.IsValue("a"));
  EXPECT_FALSE(clone->IsValue("a"));  // a clone shares them

  // The text "plain" is no object, so setting a flag replaces it with a new one.
  item.SetBool("b", true);
  EXPECT_EQ(item.param(), R"({"b":true})");
  EXPECT_TRUE(clone->IsValue("b"));
  item.Reset();
  EXPECT_TRUE(clone->IsValue("b"));  // what has left the bag keeps its marks
  // Plain text is accepted, but text that opens like an object has to parse.
  EXPECT_THROW(item.SetParam("{broken"), engine::Error);
}

TEST_F(ItemData, IsIdentifiedWithItsKind) {
  Master::Item& row = TestContent::Item("ARROW");
  row.Name = "Long arrow";
  row.FittingType = "arrow";
  ExcelDataManager::Instance()->nameDictCache["ARROW"] = {};
  MAP::ITEM::DATA one = Make(row), other = Make(row);
  one.attackAdjust = 3;
  one.defenseAdjust = -1;
  // Unidentified, an arrow shows a general name with its adjustments; the type weapon gives a
  // fixed text without them.
  EXPECT_EQ(one.JudgedName(), "弓？+3-1");
  row.FittingType = "weapon";
  EXPECT_EQ(one.JudgedName(), "未鑑定");

  one.SetIsJudge(true);
  // Identifying one item covers all of its kind, although the other's own bit stays 0. Taking it
  // back on the other leaves the first one identified.
  EXPECT_TRUE(other.IsJudge());
  EXPECT_EQ(other.isJudgeBit, 0);
  other.SetIsJudge(false);
  EXPECT_EQ(one.JudgedName(), "Long arrow+3-1");
}

TEST_F(ItemData, TakesTheNameThatAScriptGives) {
  struct Scripts : ScriptHooks {
    engine::Value Execute(std::string_view name, std::span<const engine::Value> given) override {
      return std::string(name) + std::to_string(given[0].To<RogueLib::ItemData*>()->excelId);
    }
  };
  ExcelDataManager::Instance()->nameDictCache["BOX"] = {};
  MAP::ITEM::DATA item = Make(TestContent::Item("BOX"));
  item.attackAdjust = 3;
  Scripts scripts;
  // Registered for this scope only; the scripts are declared first so that they outlive it.
  const Port<ScriptHooks> scriptsPort(scripts);
  // The script's answer is the whole name: the attack adjustment of 3 is not appended.
  EXPECT_EQ(item.JudgedName(), "JudgeItemName" + std::to_string(item.excelId));
}

TEST_F(ItemData, IsHardToStealFromAContainer) {
  TestContent::Item("ARROW").SetParam(R"({"property":{"stolen":80,"release":60}})");
  TestContent::Item("BOX").SetParam(R"({"property":{"in_item_stolen":50}})");

  PLAYER::BAG& item = run.player.bag[3];
  item.excelId = TestContent::Item("ARROW").Id;
  EXPECT_EQ(item.PercentOfStolen(), 80);
  EXPECT_EQ(item.PercentOfRelease(), 60);
  // What is worn can be neither stolen nor released.
  item.isEquipmentBit = 1;
  EXPECT_EQ(item.PercentOfStolen() + item.PercentOfRelease(), 0);

  item.isEquipmentBit = 0;
  // Parent numbers count from 1, so this one means bag[0].
  item.parentNo = 1;
  run.player.bag[0].excelId = TestContent::Item("BOX").Id;
  // The container's share scales the item's own chance: 80 * 50 / 100 = 40. A kind without such a
  // share, like the sack below, gives 0.
  EXPECT_EQ(item.PercentOfStolen(), 40);
  EXPECT_EQ(item.PercentOfRelease(), 0);
  run.player.bag[0].excelId = TestContent::Item("SACK").Id;
  EXPECT_EQ(item.PercentOfStolen(), 0);

  MAP::ITEM::DATA onFloor = Make(TestContent::Item("ARROW"));
  // This number leads to the floor's items. Until an item is stored under it, the answer is 0.
  onFloor.parentNo = 200;
  EXPECT_EQ(onFloor.PercentOfStolen(), 0);
  run.map.itemDict[200] = std::make_shared<MAP::ITEM::DATA>(Make(TestContent::Item("BOX")));
  EXPECT_EQ(onFloor.PercentOfStolen(), 40);

  // A save may hold items that the content has dropped.
  run.map.itemDict[200]->excelId = 999;
  EXPECT_EQ(onFloor.PercentOfStolen(), 0);
  // An item whose own row is unknown answers 100, while anything inside it answers 0.
  EXPECT_EQ(run.map.itemDict[200]->PercentOfStolen(), 100);
}

}  // namespace
}  // namespace RogueLib
