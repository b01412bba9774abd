// The master data is loaded in one of three ways. They must give the same tables, while the main
// thread draws texts.

#include <gtest/gtest.h>

#include "engine/frame/Frame.h"
#include "engine/stream/Pool.h"
#include "engine/system/Error.h"
#include "foundation/Configure.h"
#include "foundation/locale/pqLang.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/formats/MasterDataManager.h"
#include "masterdata/formats/MasterLoader.h"
#include "masterdata/formats/MasterTables.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/tables/meta/PvpGrade.h"
#include "masterdata/tables/vorn/ActionSkill.h"
#include "tests/contentstore/TestStore.h"
#include "tests/masterdata/TestRows.h"

namespace {

// Writes content files for the tables, loads them in a given mode and turns the result into one
// string, so that two ways of loading can be compared with a plain ==.
class BindingTest : public testing::Test {
 protected:
  BindingTest() {
    // Two rows for each table, with ids where it has a column for them.
    for (const MasterTable& table : MasterTable::All()) {
      if (table.form == MasterTable::Form::Indexed) continue;
      PbFileWriter writer;
      // The second id is the one that Load and Dump look up as text "10".
      for (const char* id : {"0", "10"}) {
        const auto row = table.create();
        for (const Master::Column& column : row->Columns()) {
          if (column.name == "id" || column.name == "name") column.SetText(*row, id);
          if (column.name == "table" || column.name == "sheet_id") column.SetText(*row, id);
          if (column.name == "name_en" || column.name == "dummy") column.SetText(*row, "1");
        }
        // A row with none of the columns above would pack to nothing, so its last column gets a
        // value.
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

  // What the tables hold then, or the error.
  std::string Load(const std::string& mode, const std::function<void()>& bindSounds) {
    Configure::Parse("LoadMasterMode=" + mode);
    int done = 0;
    std::string result;
    // The counts must come as 1, 2, 3 and so on without a gap, up to kLoaders at the end.
    MasterLoader::Load(bindSounds)
        .Subscribe([&](int count) { EXPECT_EQ(count, ++done); },
                   [&](std::exception_ptr error) {
                     try {
                       std::rethrow_exception(error);
                     } catch (const engine::Error& thrown) {
                       result = thrown.what();
                     }
                   },
                   [&] {
                     EXPECT_EQ(done, MasterLoader::kLoaders);
                     result = Dump();
                   });
    // A finished load leaves a dump that holds texts and an error leaves its message, so an empty
    // result means still loading. The texts are drawn on purpose while the tables are being
    // replaced.
    while (result.empty()) {
      pqLang::T("火");
      StringManager::T("10");
      engine::Frame::Run(1 / 60.0);
      engine::Pool::Deliver();
    }
    // After an error other loaders may still be running; their tables must be complete before the
    // caller dumps them or loads again.
    engine::Pool::Finish();
    return result;
  }

  // Takes samples of dictionaries, lists and the rows that the managers hold. The rows are added
  // in the order of their containers, so a different order also counts as a difference.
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
  const std::string expected = Load("", [] {});
  // Guards against two empty dumps passing as equal.
  EXPECT_NE(expected.find("name_en"), std::string::npos);
  for (const char* mode : {"TwoThread", "MultiThread", "multithread"}) {
    EXPECT_EQ(Load(mode, [] {}), expected);
    // The failing sound step must come out as the error of the whole load, while the tables are
    // filled as before.
    EXPECT_EQ(Load(mode, [] { throw engine::Error("no sounds"); }), "no sounds");
    EXPECT_EQ(Dump(), expected);  // the others have ended all the same
  }
}

TEST_F(BindingTest, IsAtWorkUntilTheLastThreadHasEnded) {
  Configure::Parse("LoadMasterMode=MultiThread");
  EXPECT_FALSE(MasterLoader::IsAtWork());
  // Disposing of the subscription at once does not stop the work, so IsAtWork must follow the
  // threads and not the subscriber.
  MasterLoader::Load([] {}).Subscribe().Dispose();
  EXPECT_TRUE(MasterLoader::IsAtWork());
  engine::Pool::Finish();
  EXPECT_FALSE(MasterLoader::IsAtWork());
}

}  // namespace
