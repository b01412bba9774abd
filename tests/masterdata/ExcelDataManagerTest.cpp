/*
 * Tests the lookups of ExcelDataManager on tables that the tests pack themselves. Rows collect in
 * the fixture's lists; Bind() packs those, installs the store and lets the manager load it, so a
 * test prepares its rows first. Enemies go one by one into .pbx files, which must also be added
 * before Bind(). The solo duel test needs no files, as it fills a static list.
 */
#include <gmock/gmock.h>

#include "engine/system/Error.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/formats/PbFile.h"
#include "tests/contentstore/TestStore.h"

namespace {

using engine::Error;
using testing::ElementsAre;

template <class T>
std::shared_ptr<T> Row(int32_t id) {
  auto row = std::make_shared<T>();
  row->Id = id;
  return row;
}

class ExcelDataManagerTest : public testing::Test {
 protected:
  // This body runs before the members are destroyed, so the manager goes while the store still
  // exists.
  ~ExcelDataManagerTest() override { object->DestroyNow(); }

  std::shared_ptr<Master::Item> AddItem(int32_t id, const char* code, const char* type = "",
                                        const char* fittingType = "") {
    auto item = Row<Master::Item>(id);
    item->ItemCode = code;
    item->Type = type;
    item->FittingType = fittingType;
    items.push_back(item);
    return item;
  }

  // Packs the lists as they are now. A row changed through the pointer from AddItem() therefore
  // counts from the next call on.
  void Bind() {
    Pack("a-item.pb", items);
    Pack("a-trap.pb", traps);
    files.Install();
    tables.Bind();
  }

  template <class T>
  void Pack(const char* name, const Master::Rows<T>& rows) {
    PbFileWriter writer;
    for (const auto& row : rows) writer.Add(*row);
    files.Add(name, writer.Result());
  }

  void PackEnemy(const char* file, int32_t id, const char* name) {
    auto enemy = Row<Master::Enemy>(id);
    enemy->Name = name;
    enemy->NameEn = std::string(name) + " in English";
    std::string record;
    enemy->WriteTo(record);
    PbxFileWriter writer;
    writer.Add(id, record);
    files.Add(file, writer.Result());
  }

  TestStore files;
  Master::Rows<Master::Item> items;
  Master::Rows<Master::Trap> traps;
  engine::SceneObject* object = engine::SceneObject::Create("Tables");
  ExcelDataManager& tables = object->Add<ExcelDataManager>();
};

TEST_F(ExcelDataManagerTest, FindsItemsByCodeAndKind) {
  AddItem(1, "herb", "", "money");
  AddItem(2, "HERB", "ITEM", "money");
  AddItem(3, "ARROW", "SLING", "arrow");
  AddItem(4, "HERB", "ITEM", "money");
  Bind();
  EXPECT_EQ(tables.GetItemFromItemCode("herb")->Id, 2);  // codes in lower case are never found
  // Rows 1, 2 and 4 all have the fitting type money. Row 1 has an empty Type, and row 4 comes
  // after row 2.
  EXPECT_EQ(tables.GetItemDataforGold()->Id, 2);
  EXPECT_EQ(tables.GetItemDataforArrow()->Id, 3);
  // Compares pointers: the lookup must hand out the row held in excelItems, not a copy.
  EXPECT_EQ(tables.GetItemData(4), tables.excelItems[3]);
  EXPECT_EQ(tables.GetItemData(5), nullptr);
  EXPECT_EQ(tables.GetItemName(5), std::nullopt);
  EXPECT_EQ(tables.getTrapDataFromTrapCode("T1"), nullptr);
}

TEST_F(ExcelDataManagerTest, ReadsTheParametersOfItems) {
  // A parameter that starts with a brace is parsed as JSON and kept without its blanks.
  AddItem(1, "A")->Param = R"({ "property": {"throw": "not"} })";
  AddItem(2, "B")->Param = R"( {"property": {"throw": "not"}})";  // the blank makes it a plain text
  Bind();
  EXPECT_EQ(tables.GetItemData(1)->Param, R"({"property":{"throw":"not"}})");
  EXPECT_EQ(tables.GetItemData(1)->IfThrow(), Master::Item::ACTION_THROW_TYPE::NOT);
  EXPECT_EQ(tables.GetItemData(2)->IfThrow(), Master::Item::ACTION_THROW_TYPE::NONE);

  items[0]->Param = "{broken";
  EXPECT_THROW(Bind(), Error);
  // Emptied first, so that the next error can come only from two rows with the id 2.
  items[0]->Param = "";
  items[0]->Id = 2;
  EXPECT_THROW(Bind(), Error);
}

TEST_F(ExcelDataManagerTest, ReadsEnemiesWhenTheyAreNeeded) {
  // Both files hold an enemy 7. The one added first wins, although its name sorts last.
  PackEnemy("b-enemy.pbx", 7, "Slime");
  PackEnemy("a-enemy.pbx", 7, "Ghost");
  PackEnemy("c-enemy.pbx", 9, "Mimic");
  Bind();
  // Asking for a name loads nothing; it stays empty until GetEnemyData() has fetched the row.
  EXPECT_EQ(tables.GetEnemyName(7), "");
  const auto slime = tables.GetEnemyData(7);
  EXPECT_EQ(tables.GetEnemyData(7), slime);
  EXPECT_EQ(tables.GetEnemyData(8), nullptr);
  // Called only to load enemy 9, whose name is asked for below.
  tables.GetEnemyData(9);
  EXPECT_EQ(tables.GetEnemyName(7), "Slime");
  // A second id other than 0 takes the place of the first.
  EXPECT_EQ(tables.GetEnemyName(7, 9), "Mimic");
  EXPECT_EQ(tables.GetEnemyName(7, 0), "Slime");
  pqLocalization::SetLocale("en");
  EXPECT_EQ(tables.GetEnemyName(7), "Slime in English");

  Bind();
  EXPECT_EQ(tables.GetEnemyName(7), "");
  EXPECT_EQ(slime->Name, "Slime");  // for those who still hold it
}

TEST_F(ExcelDataManagerTest, PutsTheNumbersOfARunIntoItsItems) {
  AddItem(1, "HERB")->DummyItemNameNo = 8;
  AddItem(2, "SCROLL");
  AddItem(3, "SCROLL");
  Bind();
  tables.SetDummyItemNoDict({{"SCROLL", {4, false}}, {"GONE", {5, false}}});
  std::vector<int32_t> numbers;
  for (const auto& item : tables.excelItems) numbers.push_back(item->DummyItemNameNo);
  // The 8 from the table is gone, and only the first of the two scrolls gets the 4. GONE matches
  // no item and is passed over.
  EXPECT_THAT(numbers, ElementsAre(0, 4, 0));
  EXPECT_EQ(tables.GetName(4), "");
  EXPECT_EQ(tables.ShuffleList("scroll"), std::nullopt);
  tables.ShuffleSetDummyItemNo();
  EXPECT_TRUE(tables.DummyItemNoDict().empty());
}

TEST_F(ExcelDataManagerTest, OrdersTheOpponentsOfAStage) {
  const auto add = [](int32_t stage, int32_t enemy, int32_t vorn) {
    auto row = std::make_shared<Master::SoloDuel>();
    row->StageId = stage;
    row->EnemyNo = enemy;
    row->VornId = vorn;
    Master::SoloDuel::List.push_back(row);
  };
  add(1, 3, 10);
  add(1, 1, 11);
  add(2, 1, 12);
  add(1, 1, 13);
  std::vector<int32_t> vorns;
  for (const auto& row : tables.GetSoloDuelTeam(1)) vorns.push_back(row->VornId);
  // Sorted by EnemyNo, with equal numbers in list order: 11 and 13 (enemy 1), then 10 (enemy 3).
  // Row 12 belongs to stage 2.
  EXPECT_THAT(vorns, ElementsAre(11, 13, 10));
  // The list is static and would otherwise keep these rows for later tests.
  Master::SoloDuel::List.clear();
}

}  // namespace
