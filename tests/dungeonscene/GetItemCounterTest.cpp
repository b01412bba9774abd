/*
 * Checks how the counter of found items keeps its totals in encrypted files: limits on the
 * numbers, recovery from a damaged file and the move from an older file. Each load makes a new
 * counter, so what it shows has come through the files or from the list of known items.
 */
#include <gtest/gtest.h>

#include "dungeonscene/bag/GetItemCounter.h"
#include "engine/system/Files.h"
#include "foundation/store/DataPrefs.h"
#include "foundation/store/FileEncryptDecrypt.h"
#include "foundation/store/Secrets.h"
#include "masterdata/tables/dungeon/Item.h"

namespace {

using GETITEMINFORMATION::GetItemCounter;
using namespace std::string_literals;

class ItemCounter : public testing::Test {
 protected:
  static constexpr const char* kKey = "a1b2c3d4e5f6g7h";

  // The keys have to be set before the first file is read or written.
  ItemCounter() {
    Secrets::Use("Secret.GetItemCounter.rgbKeyItemList="s + kKey +
                 "\nSecret.FileEncryptDecrypt.rgbIV=0123456789abcdef\n"
                 "Secret.DataPrefs.AESKEY=0123456789abcdef0123456789abcdef\n"
                 "Secret.DataPrefs.AESIV=fedcba9876543210fedcba9876543210");
    MarloxLib::Qs::DataPrefs::Reset();
  }

  static std::string File(const char* name) { return engine::Files::PersistentFolder() / name; }

  static GetItemCounter Loaded() {
    const auto kind = std::make_shared<Master::Item>();
    kind->ItemCode = "abc";
    GetItemCounter counter;
    counter.Load({kind});
    return counter;
  }

  static std::string Totals(const GetItemCounter& counter) {
    std::string text;
    for (const auto& [code, total] : counter.GetAllTotalItemList())
      text += code + "=" + std::to_string(total) + " ";
    return text;
  }
};

TEST_F(ItemCounter, WritesItsRecordAndKeepsCountsWithinTheirFields) {
  GetItemCounter counter = Loaded();
  counter.AddItem("abc", 1);
  counter.Reset();
  counter.AddItem("abc", 2);
  counter.AddItem("unknown", 1);
  ASSERT_TRUE(counter.Save());
  // The suffix keeps the zero bytes, at the first of which a plain literal would end. The 12 bytes
  // are filled up with 244 zeros to 256.
  EXPECT_EQ(MarloxLib::FileEncryptDecrypt().DecryptLoad(File("item1.dat"), kKey),
            "\1\1\0\3abc\3\0\2\0\2"s + std::string(244, '\0'));

  // 3 + INT32_MAX would overflow, so the total stops at 999999. The file holds no more than 65535,
  // which is what a later load finds.
  counter.AddItem("abc", INT32_MAX);
  EXPECT_EQ(Totals(counter), "abc=999999 ");
  ASSERT_TRUE(counter.Save());
  EXPECT_EQ(Totals(Loaded()), "abc=65535 ");

  engine::Files::Write(File("item2.dat"), "damaged");
  // The second save went to the other file, so the first, with 1 + 2 = 3, is still there to fall
  // back on.
  EXPECT_EQ(Totals(Loaded()), "abc=3 ");
}

TEST_F(ItemCounter, TakesWhatCanBeReadOfAnOldFileAndDeletesItOnceSaved) {
  const std::string x = "\1x\5\0\0\0\0"s, y = "\1y\6\0\0\0\0"s;
  const std::pair<std::string, const char*> cases[] = {
      {"\2\1\0"s + x, "abc=0 "},
      {"\1\2\0"s + x + y.substr(0, 3), "x=5 abc=0 "},
      {"\1\3\0"s + x + x + y, "x=5 abc=0 "},
      {"\1\2\0"s + y + x, "y=6 x=5 abc=0 "},
  };
  // Entries before a cut or repeated one are kept, and reading stops there: in the third case y is
  // lost. Nothing is saved in this loop, so each round reads the old file.
  for (const auto& [record, totals] : cases) {
    MarloxLib::FileEncryptDecrypt().EncryptSave(File("ItemList0.bytes"), kKey, record);
    EXPECT_EQ(Totals(Loaded()), totals);
  }

  engine::Files::StopAfter(0);
  // A failed save must leave the old file, which is still the only copy.
  EXPECT_FALSE(Loaded().Save());
  engine::Files::Resume();
  EXPECT_TRUE(engine::Files::Exists(File("ItemList0.bytes")));
  EXPECT_TRUE(Loaded().Save());
  EXPECT_FALSE(engine::Files::Exists(File("ItemList0.bytes")));
  EXPECT_EQ(Totals(Loaded()), "y=6 x=5 abc=0 ");
}

}  // namespace
