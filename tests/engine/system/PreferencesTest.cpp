/*
 * Stores preferences, saves them and loads them again, which stands in for a restart of the
 * program. Load replaces what is in memory by what the file holds, so a value set after the last
 * save is lost. The later tests cover saving by the frame's pause and quit events and recovery
 * from a file that can't be read.
 */
#include <gtest/gtest.h>

#include "engine/frame/Frame.h"
#include "engine/system/Files.h"
#include "engine/system/Preferences.h"

namespace engine {
namespace {

TEST(PreferencesTest, SavedValuesSurviveARestart) {
  Preferences::Load();
  EXPECT_EQ(Preferences::GetInt("FirstBoot"), 0);
  EXPECT_EQ(Preferences::GetInt("FirstBoot", 7), 7);
  EXPECT_EQ(Preferences::GetString("tavrolin"), "");
  EXPECT_EQ(Preferences::GetString("tavrolin", "none"), "none");
  EXPECT_FALSE(Preferences::HasKey("FirstBoot"));

  Preferences::SetInt("FirstBoot", -1);
  Preferences::SetString("tavrolin", "a \"link\"\n\u3042");
  // A byte that is not valid UTF-8 must not spoil the file. Only the key is checked afterwards,
  // not the text.
  Preferences::SetString("broken", "\xff!");
  Preferences::SetInt("gone", 1);
  Preferences::DeleteKey("gone");
  Preferences::Save();
  Preferences::SetInt("FirstBoot", 2);  // not saved
  Preferences::Load();

  EXPECT_EQ(Preferences::GetInt("FirstBoot"), -1);
  EXPECT_EQ(Preferences::GetString("tavrolin"), "a \"link\"\n\u3042");
  // A string asked for as a number gives the default.
  EXPECT_EQ(Preferences::GetInt("tavrolin", 3), 3);
  EXPECT_TRUE(Preferences::HasKey("broken"));
  EXPECT_FALSE(Preferences::HasKey("gone"));

  Preferences::DeleteAll();
  Preferences::Save();
  Preferences::Load();
  EXPECT_FALSE(Preferences::HasKey("FirstBoot"));
}

TEST(PreferencesTest, PausingAndQuittingSaves) {
  // The rounds save 0 and 1, so neither can pass on what the other left in the file; the default 7
  // would show a lost key.
  for (const bool quits : {false, true}) {
    Preferences::SetInt("quits", quits);
    quits ? Frame::Quit() : Frame::Pause(true);
    Frame::Pause(false);
    Preferences::Load();
    EXPECT_EQ(Preferences::GetInt("quits", 7), quits);
  }
}

TEST(PreferencesTest, ADamagedFileStartsEmpty) {
  // Nothing at all, an object cut short, an array in place of an object, and bytes that are no
  // text.
  for (const char* text : {"", "{\"a\": 1", "[1]", "\xff\xfe"}) {
    Files::Write(Files::PersistentFolder() / "preferences.json", text);
    Preferences::Load();
    EXPECT_FALSE(Preferences::HasKey("a"));
    Preferences::SetInt("a", 1);
    Preferences::Save();
    Preferences::Load();
    EXPECT_EQ(Preferences::GetInt("a"), 1);
  }
}

}  // namespace
}  // namespace engine
