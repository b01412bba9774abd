// The title screen binds the tables in one of three ways: all in a row, all on one worker, or each
// manager on a worker of its own. They must give the same tables, while the main thread draws
// texts.

#include <atomic>

#include <gtest/gtest.h>

#include "engine/stream/Pool.h"
#include "foundation/locale/pqLang.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/formats/MasterDataManager.h"
#include "masterdata/formats/MasterTables.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/tables/meta/PvpGrade.h"
#include "masterdata/tables/vorn/ActionSkill.h"
#include "tests/contentstore/TestStore.h"
#include "tests/masterdata/TestRows.h"

namespace {

enum class Mode { OneAfterTheOther, OnOneWorker, EachOnItsOwn };

class BindingTest : public testing::Test {
 protected:
  BindingTest() {
    // Two rows for each table, with ids where it has a column for them.
    for (const MasterTable& table : MasterTable::All()) {
      if (table.form == MasterTable::Form::Indexed) continue;
      PbFileWriter writer;
      for (const char* id : {"0", "10"}) {
        const auto row = table.create();
        for (const Master::Column& column : row->Columns()) {
          if (column.name == "id" || column.name == "name") column.SetText(*row, id);
          if (column.name == "table" || column.name == "sheet_id") column.SetText(*row, id);
          if (column.name == "name_en" || column.name == "dummy") column.SetText(*row, "1");
        }
        if (Packed(*row).empty()) row->Columns().All().back().SetText(*row, "1");
        writer.Add(*row);
      }
      const bool isOneList = table.form == MasterTable::Form::OneList;
      files.Add((isOneList ? "" : "a-") + std::string(table.name) + ".pb", writer.Result(),
                Cfs::ContentAttr::All);
    }
    files.Add("pqHardCodeText.txt", R"({"火":{"en":"fire"}})");
    files.Install();
    Cfs::Cfs::ServeTexts();
    pqLocalization::SetLocale("en");
    pqLang::Enable(true);
  }

  ~BindingTest() override {
    pqLang::Enable(false);
    owner.DestroyNow();
  }

  std::string Bind(Mode mode) {
    const std::vector<std::function<void()>> binders = {
        [this] { tables.Bind(); }, [this] { items.Bind(); }, [this] { stages.Bind(); },
        [this] { texts.Bind(); }};
    std::atomic<size_t> left = binders.size();
    const auto run = [&](std::function<void()> work) {
      engine::Pool::Run(std::move(work), [](std::exception_ptr error) {
        if (error) std::rethrow_exception(error);
      });
    };
    const auto all = [&] {
      for (const auto& bind : binders) bind(), --left;
    };
    if (mode == Mode::OneAfterTheOther) all();
    if (mode == Mode::OnOneWorker) run(all);
    if (mode == Mode::EachOnItsOwn) {
      for (const auto& bind : binders) run([&] { bind(), --left; });
    }
    while (left > 0) {
      pqLang::T("火");
      StringManager::T("10");
    }
    engine::Pool::Finish();
    return Dump();
  }

  std::string Dump() const {
    std::string dump = StringManager::T("10") + pqLang::T("火");
    for (const auto& [id, row] : Master::ActionSkill::Dict) dump += row->ToString();
    for (const auto& row : Master::PvpGrade::List) dump += row->ToString();
    for (const auto& row : items.excelItems) dump += row->ToString();
    for (const auto& [id, row] : stages.areaDataDict) dump += row->ToString();
    return dump;
  }

  TestStore files;
  engine::SceneObject& owner = *engine::SceneObject::Create("Master data");
  MasterDataManager& tables = owner.Add<MasterDataManager>();
  ExcelDataManager& items = owner.Add<ExcelDataManager>();
  StageDataManager& stages = owner.Add<StageDataManager>();
  StringManager& texts = owner.Add<StringManager>();
};

TEST_F(BindingTest, AllWaysGiveTheSameTables) {
  const std::string expected = Bind(Mode::OneAfterTheOther);
  EXPECT_NE(expected.find("name_en"), std::string::npos);
  EXPECT_EQ(Bind(Mode::OnOneWorker), expected);
  EXPECT_EQ(Bind(Mode::EachOnItsOwn), expected);
}

}  // namespace
