/*
 * Tests of the encrypted preference stores: what they save must come back after a restart, after
 * damage to the files and after a save that breaks off halfway. PlayerPrefs writes its whole text
 * into two slot files in turn, and DataPrefs keeps the table that tells which slot is current,
 * with its size and MD5. SystemPrefs holds the device id in a file of its own. The stores are
 * static, so a test saves, calls Restart to forget what is in memory, and reads again through the
 * files. Warnings are counted over a whole test, which shows whether a fallback was reported or
 * silent.
 */
#include <clocale>
#include <cstdlib>
#include <functional>

#include <gmock/gmock.h>

#include "engine/system/Error.h"
#include "engine/system/Files.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/cipher/FileCrypt.h"
#include "foundation/cipher/FileHash.h"
#include "foundation/store/DataPrefs.h"
#include "foundation/store/FileIOManager.h"
#include "foundation/store/PlayerPrefs.h"
#include "foundation/store/Secrets.h"
#include "foundation/store/SystemPrefs.h"
#include "tests/support/Expect.h"

namespace {

using engine::Files;
using FileManager::FileCrypt;
using FileManager::FileHash;
using FileManager::FileIOManager;
using MarloxLib::Qs::DataPrefs;
using MarloxLib::Qs::PlayerPrefs;
using MarloxLib::Qs::SystemPrefs;

class Stores : public testing::Test {
 protected:
  // The secrets come first, since the stores need their keys as soon as they read or write a file.
  // Restart then drops what an earlier test left in the static stores.
  Stores() {
    Secrets::Use(
        "Secret.PlayerPrefs.AESKEY=playerky\nSecret.PlayerPrefs.AESIV=playeriv\n"
        "Secret.SystemPrefs.AESKEY=systemky\nSecret.SystemPrefs.AESIV=systemiv\n"
        "Secret.DataPrefs.AESKEY=0123456789abcdef0123456789abcdef\n"
        "Secret.DataPrefs.AESIV=fedcba9876543210fedcba9876543210");
    Restart();
    listener_ =
        engine::Log::AddListener([this](std::string_view, std::string_view, engine::LogKind kind) {
          // The comparison counts as 1 or 0, so messages of other kinds leave the sum as it is.
          warnings_ += kind == engine::LogKind::Warning;
        });
  }
  // The listener captures this, so it must be gone before the fixture is.
  ~Stores() override { engine::Log::RemoveListener(listener_); }

  static void Restart() {
    PlayerPrefs::Reset();
    DataPrefs::Reset();
    SystemPrefs::Reset();
  }

  // Two versions, one in each slot: Level 1 in slot 1, Level 2 in slot 2.
  static void SaveTwice() {
    for (int level : {1, 2}) {
      PlayerPrefs::SetInt("Level", level);
      PlayerPrefs::Flush();
    }
  }

  static std::string Slot(int no) {
    return FileIOManager::PersistentDataPath() + "user" + std::to_string(no) + ".dat";
  }

  // Delivers pending messages first, so that a warning logged just before is counted too. The
  // count is never set back within a test.
  int Warnings() {
    engine::Log::Deliver();
    return warnings_;
  }

 private:
  int listener_ = 0;
  int warnings_ = 0;
};

using PlayerPrefsTest = Stores;
using DataPrefsTest = Stores;
using SystemPrefsTest = Stores;

TEST_F(PlayerPrefsTest, KeepsAllKindsOfValues) {
  // Separators, backslashes and line breaks are part of the stored format or close to it, so they
  // must be escaped. Each text is also part of its key, which tests the escaping on both sides.
  const std::string texts[] = {"", " ; ", " a : b ; c\\:", "\\", "木\n"};
  for (const std::string& text : texts) PlayerPrefs::SetString("text" + text, text);
  // The smallest int, written as a difference because 2147483648 does not fit an int literal.
  PlayerPrefs::SetInt("int", -2147483647 - 1);
  PlayerPrefs::SetFloat("float", 0.1f);
  PlayerPrefs::SetBool("bool", true);
  PlayerPrefs::Flush();

  Restart();
  for (const std::string& text : texts) EXPECT_EQ(PlayerPrefs::GetString("text" + text), text);
  EXPECT_EQ(PlayerPrefs::GetInt("int"), -2147483647 - 1);
  EXPECT_EQ(PlayerPrefs::GetFloat("float"), 0.1f);
  EXPECT_TRUE(PlayerPrefs::GetBool("bool"));
  EXPECT_FALSE(PlayerPrefs::IsChanged());
}

TEST_F(PlayerPrefsTest, StoresDefaultsAndKeepsKinds) {
  // Without a default, a missing key gives nullopt or 0 and leaves the store unchanged. With a
  // default, as below, the value is stored, and Serialize shows it with its kind.
  EXPECT_EQ(PlayerPrefs::GetString("a"), std::nullopt);
  EXPECT_EQ(PlayerPrefs::GetInt("a"), 0);
  PlayerPrefs::Flush();
  EXPECT_FALSE(Files::Exists(Slot(1)));  // nothing changed, nothing written

  EXPECT_EQ(PlayerPrefs::GetInt("a", 7), 7);
  EXPECT_EQ(PlayerPrefs::GetFloat("f", 1e-5f), 1e-5f);
  PlayerPrefs::SetString("a", "7");  // the same text: still a number
  EXPECT_EQ(PlayerPrefs::Serialize(), "a : 7 : Int32 ; f : 1E-05 : Single");
  EXPECT_THROW(PlayerPrefs::GetBool("a"), PlayerPrefs::InvalidCast);
  EXPECT_THROW(PlayerPrefs::SetFloat("a", 7), PlayerPrefs::InvalidCast);
  // A different text turns the entry into a string, so reading it as a number throws even though a
  // default is given.
  PlayerPrefs::SetString("a", "8");
  EXPECT_THROW(PlayerPrefs::GetInt("a", 1), PlayerPrefs::InvalidCast);

  PlayerPrefs::DeleteAll();
  PlayerPrefs::Flush();
  PlayerPrefs::Flush();  // writes again, into the other slot
  // Even a store without entries encrypts to 32 bytes, so an empty store differs from an empty
  // file.
  EXPECT_EQ(Files::Read(Slot(1))->size(), 32u);
  EXPECT_EQ(Files::Read(Slot(2))->size(), 32u);
}

TEST_F(PlayerPrefsTest, SkipsDamagedEntries) {
  // Dropped are b, which is no number, c, which has no kind, the blank entry, and d, whose kind is
  // not supported. The long name System.Single and the upper-case FALSE are understood and written
  // back in the usual form. Of the two entries named a, the later one wins.
  PlayerPrefs::Deserialize(
      "a : 1 : Int32 ; b : x : Int32 ; c : 1 ;  ; d : 1 : Int64 ; e : 0.5 : System.Single ; "
      "f : FALSE : Boolean ; a : 2 : Int32");
  EXPECT_EQ(PlayerPrefs::Serialize(), "a : 2 : Int32 ; e : 0.5 : Single ; f : False : Boolean");
}

TEST_F(PlayerPrefsTest, ReadsTheSameOnAGermanMachine) {
  // A locale that writes numbers as German does, made here since few machines have one.
  const engine::Path folder = Files::CacheFolder();
  Files::Write(
      folder / "numbers",
      "LC_NUMERIC\ndecimal_point \",\"\nthousands_sep \".\"\ngrouping 3;3\nEND LC_NUMERIC\n");
  // The option -c makes localedef write its output in spite of warnings, and --no-archive puts it
  // into a folder, where LOCPATH lets setlocale find it.
  const std::string make = "cd " + folder.string() +
                           " && localedef -c -i ./numbers --no-archive ./comma 2>localedef.log";
  std::system(make.c_str());  // warns that the locale has nothing but numbers
  setenv("LOCPATH", folder.c_str(), 1);
  // The result of the command is ignored above; a locale that was not built shows here, with the
  // log as the message.
  ASSERT_TRUE(std::setlocale(LC_NUMERIC, "comma")) << *Files::Read(folder / "localedef.log");
  ASSERT_EQ(std::localeconv()->decimal_point, std::string(","));

  PlayerPrefs::SetFloat("volume", 0.25f);
  EXPECT_EQ(PlayerPrefs::Serialize(), "volume : 0.25 : Single");
  PlayerPrefs::Flush();
  Restart();
  EXPECT_EQ(PlayerPrefs::GetFloat("volume"), 0.25f);
  // The locale belongs to the whole process, so later tests would otherwise write numbers with a
  // comma.
  std::setlocale(LC_NUMERIC, "C");
}

// Breaks off a save one file step later in each round, until a round gets through without a stop.
// After each restart the level must be the old or the new one: with 1 saved and 2 being written, 1
// and 2 are fine, but 0 would mean that both versions were lost.
TEST_F(PlayerPrefsTest, SurvivesAStopAtEveryStep) {
  PlayerPrefs::SetInt("Level", 1);
  PlayerPrefs::Flush();
  int last = 1;
  bool stopped = true;
  for (int step = 0; stopped; ++step) {
    // Ends the test if saving never gets through, which would otherwise loop forever.
    ASSERT_LT(step, 100);
    PlayerPrefs::SetInt("Level", last + 1);
    Files::StopAfter(step);
    try {
      PlayerPrefs::Flush();
    } catch (const engine::Error&) {
    }
    stopped = Files::Resume();
    Restart();
    const int level = PlayerPrefs::GetInt("Level");
    EXPECT_TRUE(level == last || level == last + 1) << "after step " << step << ": " << level;
    // The next round builds on what really survived, not on what was meant to be saved.
    last = level;
  }
  EXPECT_GT(last, 1);
  // A save that broke off is no damage, so falling back on the older version stays silent.
  EXPECT_EQ(Warnings(), 0);
}

// Two broken saves in a row must not use up both good slots. Levels 3 and 4 fail at the same step,
// and one of the versions must still be readable, so the level is never the 0 of a missing key.
// TryFlush is called without a catch, as it must not throw.
TEST_F(PlayerPrefsTest, SurvivesFailuresInARow) {
  const ExpectErrors errors;
  bool stopped = true;
  for (int step = 0; stopped; ++step) {
    SaveTwice();
    for (int level : {3, 4}) {
      PlayerPrefs::SetInt("Level", level);
      Files::StopAfter(step);
      PlayerPrefs::TryFlush();
      stopped = Files::Resume();
    }
    Restart();
    EXPECT_GE(PlayerPrefs::GetInt("Level"), 1) << "after step " << step;
  }
}

TEST_F(PlayerPrefsTest, StepsBackToTheOlderSlot) {
  const std::string otherKeys = FileCrypt::EncryptAES("Level : 9 : Int32", "other", "keys");
  // Puts data into slot 2 together with a matching size and MD5. MovePrev makes slot 1 current, so
  // SetNext describes slot 2 again. Such data passes the check against the table and is refused
  // only when it is decrypted or decoded.
  const auto record = [](const std::string& data) {
    Files::Write(Slot(2), data);
    DataPrefs::MovePrev("user");
    DataPrefs::SetNext("user", int(data.size()), FileHash::CalcMD5(data));
  };
  // The first three damages contradict the table: a missing file, a cut one and one flipped bit.
  // The last three agree with it but hold text under other keys, bytes that are no UTF-8, and no
  // cipher text at all.
  const std::function<void()> damages[] = {
      [] { Files::Delete(Slot(2)); },
      [] { Files::Write(Slot(2), Files::Read(Slot(2))->substr(0, 16)); },
      [] {
        std::string data = *Files::Read(Slot(2));
        data[3] ^= 4;
        Files::Write(Slot(2), data);
      },
      [&] { record(otherKeys); },
      [&] { record(FileCrypt::EncryptAES("\xFF\xFE", "playerky", "playeriv")); },
      [&] { record("no cipher text"); }};
  int damaged = 0;
  for (const auto& damage : damages) {
    Files::Delete(Files::PersistentFolder());
    Restart();
    SaveTwice();
    damage();
    Restart();
    EXPECT_EQ(PlayerPrefs::GetInt("Level"), 1) << "damage " << damaged;
    EXPECT_EQ(DataPrefs::GetNow("user")->no, 1);
    EXPECT_EQ(DataPrefs::GetNextNo("user"), 2);  // the refused slot is written next
    // The warnings add up over the rounds, so this asks for exactly one for each damage.
    EXPECT_EQ(Warnings(), ++damaged);
  }

  // A disk that takes no writes is no reason to fail either.
  SaveTwice();
  Files::Delete(Slot(2));
  Restart();
  Files::StopAfter(0);
  EXPECT_EQ(PlayerPrefs::GetInt("Level"), 1);
  Files::Resume();

  // Now neither slot can be read. The store starts empty, and must still be able to save.
  Files::Delete(Slot(1));
  Restart();
  EXPECT_FALSE(PlayerPrefs::HasKey("Level"));
  PlayerPrefs::SetInt("Level", 5);
  PlayerPrefs::Flush();
  Restart();
  EXPECT_EQ(PlayerPrefs::GetInt("Level"), 5);
}

TEST_F(PlayerPrefsTest, NamesAMissingSecret) {
  Secrets::Use("");
  try {
    // The key is asked for without the prefix, but the message must hold the full name as it
    // stands in the settings.
    Secrets::Get("PlayerPrefs.AESKEY");
    FAIL();
  } catch (const engine::Error& error) {
    EXPECT_THAT(error.what(), testing::HasSubstr("Secret.PlayerPrefs.AESKEY"));
  }
}

// New saves go to slot 1, then 2, then 1 again, where c replaces a. The table lists the newest
// first as number:size:hash. MovePrev is refused while there is no older version, and afterwards b
// still goes to slot 2. No Flush is needed before the restart, since SetNext saves the table
// itself.
TEST_F(DataPrefsTest, AlternatesSlots) {
  EXPECT_EQ(DataPrefs::GetNextNo("state"), 1);
  DataPrefs::SetNext("state", 10, "a");
  EXPECT_FALSE(DataPrefs::MovePrev("state"));
  DataPrefs::SetNext("state", 20, "b");
  DataPrefs::SetNext("item", 5, "i");
  DataPrefs::SetNext("state", 30, "c");
  EXPECT_EQ(DataPrefs::Serialize(), "state=1:30:c,state=2:20:b,item=1:5:i");

  Restart();
  EXPECT_EQ(DataPrefs::Serialize(), "state=1:30:c,state=2:20:b,item=1:5:i");
  EXPECT_TRUE(DataPrefs::MovePrev("state"));
  EXPECT_EQ(DataPrefs::GetNow("state")->ToString(), "2:20:b");
  EXPECT_EQ(DataPrefs::GetNextNo("state"), 1);
  DataPrefs::Remove("state");
  EXPECT_EQ(DataPrefs::GetNow("state"), std::nullopt);
  EXPECT_EQ(DataPrefs::Serialize(), "item=1:5:i");
}

TEST_F(DataPrefsTest, OutlivesADamagedTable) {
  // Names whose values cannot be read stay with slot number 0, and the blank entry is dropped.
  // After 0 the next slot is 1, as for a new name.
  DataPrefs::Deserialize("a=1:2:x:y,,b=z,c");
  EXPECT_EQ(DataPrefs::Serialize(), "a=0:0:,b=0:0:,c=0:0:");
  EXPECT_EQ(DataPrefs::GetNextNo("a"), 1);

  DataPrefs::Flush();
  const std::string folder = FileIOManager::PersistentDataPath();
  // Each of these replaces the main file, and the table then comes from data.copy with one
  // warning. The 32 bytes have a length that cipher text can have, so length alone does not give
  // them away.
  for (const std::string& bytes : {std::string("short"), std::string(32, 'x'), std::string()}) {
    Files::Write(folder + "data.dat", bytes);
    Restart();
    EXPECT_EQ(DataPrefs::Serialize(), "a=0:0:,b=0:0:,c=0:0:");
  }
  EXPECT_EQ(Warnings(), 3);
  // Reading has not repaired data.dat, so now both files are bad: two more warnings, 3 + 2 = 5,
  // and an empty table.
  Files::Write(folder + "data.copy", "short");
  Restart();
  EXPECT_EQ(DataPrefs::Serialize(), "");
  EXPECT_EQ(Warnings(), 5);
}

TEST_F(SystemPrefsTest, KeepsTheDeviceId) {
  EXPECT_EQ(SystemPrefs::DeviceId(), "");
  // The id is saved at once, without a Flush.
  SystemPrefs::SetDeviceId("device-1");
  Restart();
  EXPECT_EQ(SystemPrefs::DeviceId(), "device-1");

  bool stopped = true;
  for (int step = 0; stopped; ++step) {
    const std::string before = SystemPrefs::DeviceId();
    const std::string after = "device-1" + std::to_string(step);
    Files::StopAfter(step);
    try {
      SystemPrefs::SetDeviceId(after);
    } catch (const engine::Error&) {
    }
    stopped = Files::Resume();
    Restart();
    // The id is the old or the new one as a whole, never a mixture or nothing.
    EXPECT_THAT(SystemPrefs::DeviceId(), testing::AnyOf(before, after));
  }

  SystemPrefs::SetDeviceId("");
  Files::Write(FileIOManager::PersistentDataPath() + "system.dat", "damaged");
  Restart();
  EXPECT_EQ(SystemPrefs::DeviceId(), "");
  // The one warning is for the damaged file, so the broken saves above logged none.
  EXPECT_EQ(Warnings(), 1);
}

TEST_F(SystemPrefsTest, WritesNoPlainCopyUnlessAsked) {
  SystemPrefs::SetDeviceId("a");
  EXPECT_FALSE(Files::Exists(Files::PersistentFolder() / "system.txt"));
  // The setting asks for readable copies beside the encrypted files. With NDEBUG defined it has no
  // effect.
  Configure::Parse("SaveLoad.DebugLog.PlaneData=true");
  SystemPrefs::SetDeviceId("b");
  PlayerPrefs::SetInt("x", 1);
  PlayerPrefs::Flush();
  // Settings outlive the test, so the switch is turned off again.
  Configure::Parse("SaveLoad.DebugLog.PlaneData=false");
#ifdef NDEBUG
  EXPECT_FALSE(Files::Exists(Files::PersistentFolder() / "system.txt"));
#else
  EXPECT_EQ(Files::Read(Files::PersistentFolder() / "system.txt"), "b");
  EXPECT_EQ(Files::Read(Files::PersistentFolder() / "user1.txt"), "x : 1 : Int32");
#endif
}

}  // namespace
