/*
 * Tests the content store without a network: parsing of the index, decoding of stored files,
 * lookup by name, and what happens to damaged or absent files. Most tests add files to a TestStore
 * and then either load a store of their own from it or install one as _G::Cfs, which is needed
 * where code finds the store through that global. A name leads through the index to a hash, and
 * the hash is the name of the file under LocalRoot.
 */
#include <gmock/gmock.h>

#include "engine/system/Error.h"
#include "foundation/locale/pqLang.h"
#include "tests/contentstore/TestStore.h"

namespace Cfs {
namespace {

using engine::Error;
using engine::Files;
using testing::HasSubstr;
using testing::Property;

constexpr ContentAttr kForms[] = {ContentAttr::None, ContentAttr::Compressed, ContentAttr::Crypted,
                                  ContentAttr::All};

// Joins the multiples of 7919 from 0 to 29999 times, about 256,000 digits, so that decoding has to
// cope with far more than a few blocks. The largest product, 237,562,081, still fits an int.
std::string LongText() {
  std::string text;
  for (int i = 0; i < 30000; ++i) text += std::to_string(i * 7919);
  return text;
}

std::string Line(const std::string& hash, const std::string& rest) { return hash + '\t' + rest; }

TEST(BucketTest, ReadsTheIndexInItsOrder) {
  const std::string hash(32, 'a'), other(32, 'B');
  // A line holds hash, name, size, two fields that are not checked here, original size and
  // attributes. The text also has an empty line, a filtered line whose numbers are only dashes, a
  // line with a field too many and a second line for b/x.pb; none of these may fail.
  const std::string text =
      Line(hash, "b/x.pb\t3\tany\t?\t9\t1") + "\n\n" + Line(hash, "skipped\t-\t\t\t-\t-") + '\n' +
      Line(hash, "a.pb\t0\t\t\t0\t0\tmore") + '\n' + Line(other, "b/x.pb\t4\t\t\t5\t2");
  const auto filter = [](std::string_view name) { return name != "skipped"; };
  const Bucket bucket = Bucket::Parse(text, filter);
  ASSERT_EQ(bucket.Files.size(), 2u);
  // The later line for b/x.pb replaces the values of the earlier one but keeps its place, so it
  // still comes before a.pb.
  const FileInfo& first = bucket.Files.begin()->second;
  EXPECT_EQ(first.Filename, "b/x.pb");
  EXPECT_EQ(first.Hash, other);
  EXPECT_EQ(first.Size, 4);
  EXPECT_EQ(first.OrigSize, 5);
  EXPECT_EQ(first.Attr, ContentAttr::Crypted);
  EXPECT_EQ(Bucket::Parse(bucket.ToText(), {}).ToText(), bucket.ToText());

  // In turn: no attributes, a size that is no number, a negative original size, and hashes that
  // are a path, 33 characters long, or 32 characters with a slash. The hash becomes a file name,
  // so its form matters.
  const std::string wrongLines[] = {
      Line(hash, "a\t1\t\t\t1"),          Line(hash, "a\tx\t\t\t1\t0"),
      Line(hash, "a\t1\t\t\t-1\t0"),      Line("../../etc/passwd", "a\t1\t\t\t1\t0"),
      Line(hash + "0", "a\t1\t\t\t1\t0"), Line(std::string(31, 'a') + "/", "a\t1\t\t\t1\t0"),
  };
  for (const std::string& line : wrongLines) {
    EXPECT_THROW(Bucket::Parse(line, {}), Error) << line;
  }
}

TEST(ContentStoreTest, ReadsEveryFormOfFile) {
  TestStore files;
  // Starts with a UTF-8 byte order mark. GetBytes keeps its three bytes and GetString drops them,
  // hence substr(3) below.
  const std::string text = "\xef\xbb\xbf" + LongText();
  for (ContentAttr form : kForms) files.Add("dir/" + std::to_string(int(form)), text, form);
  files.Add("empty", "", ContentAttr::All);
  const auto store = files.Load();
  for (ContentAttr form : kForms) {
    const std::string name = "dir/" + std::to_string(int(form));
    EXPECT_TRUE(store->Exists(name));
    EXPECT_EQ(store->GetBytes(name), text);
    EXPECT_EQ(store->GetString(name), text.substr(3));
  }
  EXPECT_EQ(store->GetString("empty"), "");
}

TEST(ContentStoreTest, DeciphersAsTheStandardSays) {
  // AES-256 in CFB mode with 128 bits of feedback, first two blocks of the published example.
  const auto bytes = [](std::string_view hex) {
    std::string bytes;
    // Two hex digits make one byte: "60" becomes 0x60.
    for (size_t i = 0; i < hex.size(); i += 2) {
      bytes += static_cast<char>(std::stoi(std::string(hex.substr(i, 2)), nullptr, 16));
    }
    return bytes;
  };
  const ContentKey key{bytes("603deb1015ca71be2b73aef0857d77811f352c073b6108d72d9810a30914dff4"),
                       bytes("000102030405060708090a0b0c0d0e0f")};
  // Two blocks are needed to test the feedback: the first depends on the initial vector, the
  // second on the first block of cipher text.
  auto source = std::make_unique<MemoryStream>(
      bytes("dc7e84bfda79164b7ecd8486985d386039ffed143b28b1c832113c6331e5407b"));
  EXPECT_EQ(Decode(std::move(source), ContentAttr::Crypted, key)->ReadAll(),
            bytes("6bc1bee22e409f96e93d7e117393172aae2d8a571e03ac9c9eb76fac45af8e51"));
}

TEST(ContentStoreTest, SaysWhatIsMissing) {
  TestStore files;
  files.Add("listed", "x");
  const auto store = files.Load();
  // Removes only the file on disk. The index still lists it, so ExistsInBucket and Exists now
  // differ.
  Files::Delete(store->LocalPathFromFile("listed"));
  EXPECT_TRUE(store->ExistsInBucket("listed"));
  EXPECT_FALSE(store->Exists("listed"));
  EXPECT_THROW(store->GetString("listed"), Error);
  EXPECT_FALSE(store->Exists("unknown"));
  EXPECT_THAT([&] { store->GetStream("unknown"); },
              testing::Throws<Error>(Property(&Error::what, HasSubstr("'unknown' is not found."))));

  // This store has no index, so it knows no names. The root is given with an empty last part,
  // which must not make it a different path.
  const marloxCfs unloaded(store->LocalRoot / "", "", "");
  EXPECT_EQ(unloaded.LocalRoot, store->LocalRoot);
  EXPECT_FALSE(unloaded.Exists("listed"));
  EXPECT_THROW(unloaded.GetString("listed"), Error);
  EXPECT_THROW(unloaded.localPathFromHash("../listed"), Error);
}

TEST(ContentStoreTest, KeepsFilesUnderTheirHashInWholeBlocks) {
  TestStore files;
  const marloxCfs store(Files::CacheFolder() / "cfs/", "", "");
  const std::string hash(32, '1');
  store.writeFile(hash, std::string(100, 'x'), ContentAttr::Crypted);
  // Crypted files are filled up to whole blocks of 16 bytes: 100 bytes need 7 blocks, which is
  // 112.
  EXPECT_EQ(Files::Read(store.LocalRoot / hash)->size(), 112u);
  // writeFile takes bytes that are already encoded, so the attribute compresses nothing and 100
  // bytes stay 100. The second write replaces the first under the same hash and leaves no other
  // file behind.
  store.writeFile(hash, std::string(100, 'x'), ContentAttr::Compressed);
  EXPECT_EQ(Files::Read(store.LocalRoot / hash)->size(), 100u);
  EXPECT_EQ(Files::List(store.LocalRoot), std::vector{store.LocalRoot / hash});
}

TEST(ContentStoreTest, DamagedFilesFailOrEndEarly) {
  TestStore files;
  const std::string text = "some text, some more text, some other text";
  files.Add("file", text, ContentAttr::Compressed);
  const auto store = files.Load();
  const engine::Path path = store->LocalPathFromFile("file");
  const std::string whole = *Files::Read(path);
  size_t readable = 0;
  // Cuts the file at each length short of the whole. A cut file must either throw Error or still
  // give the full text; a shorter text without an error fails the test.
  for (size_t length = 0; length < whole.size(); ++length) {
    Files::Write(path, whole.substr(0, length));
    try {
      EXPECT_EQ(store->GetBytes("file"), text);
      ++readable;
    } catch (const Error&) {
    }
  }
  EXPECT_LE(readable, 5u);  // nobody needs the end mark and the checksum
  for (size_t i = 0; i < whole.size(); ++i) {
    std::string damaged = whole;
    // Flips four bits of one byte, starting from the whole file each time. A change may go
    // unnoticed in the content, so only the length is compared.
    damaged[i] = static_cast<char>(damaged[i] ^ 0x55);
    Files::Write(path, damaged);
    try {
      EXPECT_EQ(store->GetBytes("file").size(), text.size());
    } catch (const Error&) {
    }
  }
}

TEST(ContentStoreTest, OnlyLocalPathsPreferTheVariantOfTheLocale) {
  TestStore files;
  files.Add("dir/file", "base");
  files.Add("dir/en_file", "variant");
  files.Add("other", "other");
  files.Install();
  // Reads the file at the path directly, past the store's decoding, which works because these
  // files are added without attributes.
  const auto read = [](const char* name) { return *Files::Read(_G::Cfs->LocalPathFromFile(name)); };
  EXPECT_EQ(read("dir/file"), "base");
  pqLocalization::SetLocale("en");
  // The prefix "en_" goes before the last part of the name: dir/file becomes dir/en_file. A file
  // without a variant, such as "other", falls back to its base.
  EXPECT_EQ(read("dir/file"), "variant");
  EXPECT_EQ(read("other"), "other");
  EXPECT_EQ(_G::Cfs->GetString("dir/file"), "base");
  EXPECT_THROW(read("unknown"), Error);
}

TEST(ContentStoreTest, ServesTextsToTheRoomsAbove) {
  TestStore files;
  files.Add("pqDebugText.txt", R"({"火":{"en":"fire"}})");
  // Called before Install on purpose: the store must be looked up when a table is loaded, not when
  // the service is set up.
  Cfs::ServeTexts();
  pqLang::LoadEmbedTable("en");
  EXPECT_TRUE(pqLang::Table().empty());
  files.Install();
  pqLang::LoadEmbedTable("en");
  EXPECT_EQ(pqLang::Table().at("火"), "fire");
}

TEST(ContentStoreTest, ClearingStopsDownloads) {
  TestStore files;
  files.Add("file", "x");
  const auto store = files.Load();
  store->ClearCache();
  EXPECT_TRUE(store->Canceling);
  EXPECT_FALSE(Files::Exists(store->LocalRoot));
}

}  // namespace
}  // namespace Cfs
