/*
 * Tests the content formats: PbFile lists, PbxFile records found through an index, and TmxData
 * maps. Bytes are packed by the writers or spelled out by hand, then read back whole, cut short or
 * damaged. Tests that read by file name need an installed TestStore, while PbxFileTest works on a
 * single file in the cache folder. Damaged bytes may still give some result, but the one exception
 * allowed is engine::Error.
 */
#include <random>

#include <gmock/gmock.h>

#include "engine/system/Error.h"
#include "engine/system/Log.h"
#include "masterdata/formats/PbFile.h"
#include "masterdata/formats/PbxFile.h"
#include "masterdata/formats/TmxData.h"
#include "masterdata/tables/dungeon/Enemy.h"
#include "tests/contentstore/TestStore.h"

namespace {

using engine::Error;
using engine::Files;
using Master::Enemy;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Property;
using testing::Throws;

// Each row is made from raw protobuf: 0x08 is the tag of field 1 as a varint, followed by the id
// in one byte. Ids must stay below 128, since a higher byte would announce another one.
std::string List(std::initializer_list<int32_t> ids) {
  PbFileWriter writer;
  for (int32_t id : ids) writer.Add(*Enemy::ParseFrom(std::string{'\x08', char(id)}));
  return writer.Result();
}

std::string List(const Master::Rows<Enemy>& rows) {
  PbFileWriter writer;
  for (const auto& row : rows) writer.Add(*row);
  return writer.Result();
}

std::vector<int32_t> Ids(const Master::Rows<Enemy>& rows) {
  std::vector<int32_t> ids;
  for (const auto& row : rows) ids.push_back(row->Id);
  return ids;
}

std::vector<int32_t> Read(std::string bytes) {
  Cfs::MemoryStream stream(std::move(bytes));
  Master::Rows<Enemy> rows;
  PbFile::ReadPbList<Enemy>(stream).AddTo(rows);
  return Ids(rows);
}

// Calls read with every shorter beginning of whole, then with 300 copies that have up to three
// bytes changed. The seed is fixed, so a failure comes back on the next run. whole must not be
// empty, because its size is used as a divisor.
template <class Function>
void ForDamagedCopies(const std::string& whole, Function read) {
  std::mt19937 random(1);
  for (size_t length = 0; length < whole.size(); ++length) read(whole.substr(0, length));
  for (int i = 0; i < 300; ++i) {
    std::string damaged = whole;
    for (int changes = 0; changes < 3; ++changes) {
      damaged[random() % damaged.size()] = static_cast<char>(random());
    }
    read(damaged);
  }
}

TEST(PbFileTest, ReadsRecordsUntilTheListIsOver) {
  using namespace std::string_literals;
  // A record is its length in four bytes, lowest first, then its fields: here 2 bytes that set
  // field 1. The s suffix keeps the zero bytes, at which a plain literal would end.
  const std::string one = "\x02\0\0\0\x08\x01"s, two = "\x02\0\0\0\x08\x02"s;
  // The byte after the C counts the header bytes to skip, so \xff is followed by 255 of them. A
  // length of zero, one of all ones, or fewer than four length bytes end the list quietly, and the
  // record two behind them is not read. A header that is itself cut short gives an empty list.
  const struct {
    std::string bytes;
    std::vector<int32_t> ids;
  } cases[] = {
      {"C\0"s, {}},
      {"C"s, {}},
      {"C\x05xx"s, {}},
      {"C\0"s + one + two, {1, 2}},
      {"C\xff"s + std::string(255, 'x') + one, {1}},
      {"C\0"s + one + "\0\0\0\0"s + two, {1}},
      {"C\0"s + one + "\xff\xff\xff\xff"s + two, {1}},
      {"C\0"s + one + two.substr(0, 3), {1}},
      {"C\0"s + one + "\x04\0\0\0\x08\x02"s, {1, 2}},  // cut between two fields
  };
  for (const auto& [bytes, ids] : cases)
    EXPECT_EQ(Read(bytes), ids) << testing::PrintToString(bytes);
  EXPECT_EQ(Read(List({1, 2})), Read("C\0"s + one + two));
  // A row with nothing set would have the length 0, which readers take for the end of the list, so
  // the writer refuses it.
  EXPECT_THROW(PbFileWriter().Add(Enemy()), Error);

  // No bytes at all, a wrong first letter, and a record cut between a tag and its value. Unlike a
  // cut between two fields, the last leaves half a field.
  const std::string wrong[] = {""s, "D\0"s + one, "C\0"s + one.substr(0, 5)};
  for (const std::string& bytes : wrong) EXPECT_THROW(Read(bytes), Error);
}

TEST(PbFileTest, ReadsOneRowAtATimeAndOnlyThoseThatAreWanted) {
  // The four zero bytes end the list, so the text behind them is never taken for a record.
  Cfs::MemoryStream stream(List({1, 2, 3, 4}) + std::string("\0\0\0\0", 4) + "what follows");
  auto list = PbFile::ReadPbList<Enemy>(stream, [](const Enemy& row) { return row.Id % 2 == 0; });
  EXPECT_EQ(list.Next()->Id, 2);
  EXPECT_EQ(list.Next()->Id, 4);
  EXPECT_EQ(list.Next(), nullptr);
  // Asking again after the end is allowed and gives null again.
  EXPECT_EQ(list.Next(), nullptr);

  // Nothing is read before the first row is asked for.
  Cfs::MemoryStream wrong("no list");
  auto late = PbFile::ReadPbList<Enemy>(wrong);
  EXPECT_THROW(late.Next(), Error);
}

TEST(PbFileTest, JoinsTheFilesOfATable) {
  TestStore files;
  files.Add("b-enemy.pb", List({3, 1}), Cfs::ContentAttr::All);
  // None of these names counts as a file of the table enemy: one has no hyphen, one has another
  // ending, and in one the name behind the hyphen is big_enemy. Reading any of them would throw,
  // as their content is no list.
  for (const char* other : {"enemy.pb", "a-enemy.pbx", "a-big_enemy.pb"})
    files.Add(other, "no list");
  // A folder and further hyphens in front of the table's name do no harm.
  files.Add("dir/a-b-enemy.pb", List({2}));
  files.Add("a-broken.pb", "no list");
  files.Install();
  EXPECT_THAT(Ids(PbFile::ReadPbListFiles<Enemy>("enemy")), ElementsAre(3, 1, 2));
  EXPECT_THAT(Ids(PbFile::ReadPbList<Enemy>("dir/a-b-enemy.pb")), ElementsAre(2));
  EXPECT_TRUE(PbFile::ReadPbListFiles<Enemy>("nothing").empty());
  EXPECT_THAT([] { PbFile::ReadPbListFiles<Enemy>("broken"); },
              Throws<Error>(Property(&Error::what, HasSubstr("a-broken.pb: "))));
}

// Whoever reads the log of a player learns which file to look at.
TEST(ContentFilesTest, AreNamedWhenTheyAreCutShort) {
  PbxFileWriter indexed;
  indexed.Add(1, "\x08\x01");
  TestStore files;
  files.Add("a-enemy.pb", List({1, 2}), Cfs::ContentAttr::All);
  files.Add("a-enemy.pbx", indexed.Result());
  files.Add("plain.txt", "some text");
  files.Add("chips.txt", "some text", Cfs::ContentAttr::All);
  files.Install();
  for (const auto& [name, info] : _G::Cfs->bucket().Files) {
    // The init capture gives the structured binding a plain name, which the inner lambda can
    // capture too.
    const auto read = [&name = name]() -> std::string {
      // Rows are packed again, so that every kind of file can be compared as one string.
      if (name.ends_with(".pb")) return List(PbFile::ReadPbList<Enemy>(name));
      if (name.ends_with(".txt")) return _G::Cfs->GetString(name);
      std::string record;
      PbxFiles([&](std::string_view one) { return one == name; }).Read(1, [&](auto bytes) {
        record = bytes;
      });
      return record;
    };
    const std::string content = read();
    const engine::Path path = _G::Cfs->LocalPathFromFile(name);
    // These are the bytes as stored on disk, which need not equal the content. Cutting them also
    // hits what the store wraps around a file.
    const std::string whole = *Files::Read(path);
    for (size_t length = 0; length < whole.size(); ++length) {
      Files::Write(path, whole.substr(0, length));
      try {
        EXPECT_EQ(read(), content) << name << " with " << length << " bytes";  // lacks its checksum
      } catch (const Error& error) {
        EXPECT_THAT(error.what(), HasSubstr(name));
      }
    }
  }
}

class PbxFileTest : public testing::Test {
 protected:
  // The number 7 and the text "7" are different keys, and an empty text is a key as well. The long
  // record puts what follows it far into the file.
  std::string Pack() const {
    PbxFileWriter writer;
    writer.Add(7, "seven");
    writer.Add("7", std::string(100000, 'x') + "text seven");
    writer.Add("", "empty key");
    return writer.Result();
  }

  const engine::Path path_ = Files::CacheFolder() / "file";
};

TEST_F(PbxFileTest, FindsRecordsByNumberAndByText) {
  Files::Write(path_, Pack());
  const PbxFile file(path_);
  EXPECT_EQ(file.GetStream(7)->ReadAll(), "seven");
  EXPECT_TRUE(file.GetStream("7")->ReadAll().ends_with("xtext seven"));
  EXPECT_EQ(file.GetStream("")->ReadAll(), "empty key");
  EXPECT_FALSE(file.Exists(8));
  EXPECT_FALSE(file.Exists("8"));
  // Exists() answers false for a missing key, but GetStream() throws.
  EXPECT_THROW(file.GetStream(8), Error);

  // Bytes in the header move everything; nobody reads them.
  const std::string packed = Pack();
  // The new start replaces the old two bytes and announces three more. The literal is split
  // because a, b and c are hex digits and would otherwise belong to the escape \x03.
  Files::Write(path_,
               "C\x03"
               "abc" +
                   packed.substr(2));
  EXPECT_EQ(PbxFile(path_).GetStream(7)->ReadAll(), "seven");

  PbxFileWriter writer;
  writer.Add(1, "a");
  EXPECT_THROW(writer.Add(1, "b"), Error);
}

TEST_F(PbxFileTest, RefusesDamagedFiles) {
  PbxFileWriter writer;
  writer.Add(1, "some record");
  writer.Add("name", "another record");
  ForDamagedCopies(writer.Result(), [&](const std::string& bytes) {
    Files::Write(path_, bytes);
    try {
      const PbxFile file(path_);
      // The keys come from the index just read, so damaged positions are followed too.
      for (const auto& [key, position] : file.IntIndex()) file.GetStream(key)->ReadAll();
      for (const auto& [key, position] : file.StringIndex()) file.GetStream(key)->ReadAll();
    } catch (const Error&) {
    }
  });
  EXPECT_THROW(PbxFile(path_ / "missing"), Error);
}

TEST_F(PbxFileTest, TheFirstFileOfTheIndexSuppliesARecord) {
  const auto pack = [](int32_t key, std::string_view record) {
    PbxFileWriter writer;
    writer.Add(key, record);
    return writer.Result();
  };
  TestStore files;
  // Both files hold record 1. The file added first supplies it, although a-x.pbx sorts before it.
  files.Add("b-x.pbx", pack(1, "first"));
  files.Add("a-x.pbx", pack(1, "second"));
  files.Add("c-x.pbx", pack(2, "third"));
  files.Add("deflated.pbx", pack(1, ""), Cfs::ContentAttr::Compressed);
  files.Install();
  const PbxFiles all([](std::string_view name) { return name.ends_with("-x.pbx"); });
  std::string read;
  const auto append = [&](std::string_view record) { read += record; };
  EXPECT_TRUE(all.Read(1, append));
  EXPECT_TRUE(all.Read(2, append));
  // Without a match the callback is not called, so the text read stays as it was.
  EXPECT_FALSE(all.Read(3, append));
  EXPECT_EQ(read, "firstthird");
  // An error thrown by the callback comes out with the file and the record number in front.
  EXPECT_THAT([&] { all.Read(2, [](std::string_view) { throw Error("odd"); }); },
              Throws<Error>(Property(&Error::what, testing::StrEq("c-x.pbx, record 2: odd"))));
  // Creating the PbxFiles is enough to fail; no record has to be asked for.
  EXPECT_THAT([] { PbxFiles([](std::string_view name) { return name == "deflated.pbx"; }); },
              Throws<Error>(Property(&Error::what, HasSubstr("compression bit"))));
}

TEST(TmxDataTest, KeepsEveryPlane) {
  TmxData map;
  map.width = 2;
  map.height = 1;
  map.mapChipDataList.resize(2);
  // 65535 and 255 are the highest values that fit into two bytes and one byte.
  map.mapChipDataList[0] = {1,  2, 3, 4,  5,  6,  7, 65535, std::string(200, 'e'),
                            "", 8, 9, 10, 11, 255};
  map.mapChipDataList[1].eventCommand = "{}";
  map.idxValueDataList = {"", "{\"a\":1}"};
  const std::string record = map.Pack();
  // Width 2 and height 1, then the first value of both chips, 1 and 0, in two bytes each. The
  // record goes through one value for all chips before it turns to the next.
  EXPECT_EQ(record.substr(0, 6), std::string("\x02\x01\x01\0\0\0", 6));
  // Two bytes of size, then for each chip eight values of two bytes and five of one. The texts
  // follow with their lengths: 200 needs two length bytes, "{}" takes 3 in all, and the two empty
  // ones take 1 each. The list at the end has a count of two bytes, an empty text (1) and a text
  // of 7 (8). That makes 262.
  EXPECT_EQ(record.size(), 2u + 2 * (16 + 5) + 202 + 3 + 2 + 2 + 1 + 8);

  // Bytes behind the record are ignored.
  const TmxData read = TmxData::Parse(record + "more");
  EXPECT_EQ(read.Pack(), record);
  EXPECT_EQ(read.mapChipDataList[0].trapType, 65535);
  EXPECT_EQ(read.mapChipDataList[0].specialtype, 255);
  EXPECT_EQ(read.mapChipDataList[1].eventCommand, "{}");
  EXPECT_EQ(read.idxValueDataList, map.idxValueDataList);
  // With a height of 0 there are no chips, so the count of 1 and one empty text follow at once.
  EXPECT_EQ(TmxData::Parse(std::string("\xff\0\x01\0\0", 5)).idxValueDataList.size(), 1u);

  for (size_t length = 0; length < record.size(); ++length) {
    EXPECT_THROW(TmxData::Parse(std::string_view(record).substr(0, length)), Error) << length;
  }
  ForDamagedCopies(record, [](const std::string& bytes) {
    try {
      TmxData::Parse(bytes);
    } catch (const Error&) {
    }
  });
}

}  // namespace
