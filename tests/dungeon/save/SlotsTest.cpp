/*
 * Saves runs with a telling amount of gold, resets DataPrefs as a new start would, and checks
 * which run comes back. Two slot files are written in turn, so the older run outlives a damaged or
 * unfinished write of the newer one. The old single file, lessons, the timer and the developer's
 * setting are tried through the same calls to StateSave, StateCheck and StateLoad.
 */
#include <gmock/gmock.h>

#include "engine/system/Clock.h"
#include "engine/system/Files.h"
#include "foundation/Configure.h"
#include "foundation/store/DataPrefs.h"
#include "services/ports/TutorialState.h"
#include "tests/dungeon/support/TestRun.h"
#include "tests/support/Expect.h"

namespace RogueLib {
namespace {

using engine::Files;
using MarloxLib::Qs::DataPrefs;

// Saved runs are told apart by the player's gold.
class SaveSlots : public testing::Test {
 protected:
  static constexpr int kNone = -1;

  SaveSlots() {
    DataPrefs::Reset();
    run.Floor({"@.."});
    run.engine.StateSaveEnable();
  }
  // Configure outlives the fixture, so the setting must not pass on to the next test.
  ~SaveSlots() override { Configure::Parse("Dev.stateSave=false"); }

  static engine::Path File(const char* name) { return Files::PersistentFolder() / name; }

  void Save(int gold) {
    run.player.gold = gold;
    run.engine.StateSave();
  }

  // What the next start of the program finds.
  int SavedGold() {
    DataPrefs::Reset();
    const bool isOffered = run.engine.StateCheck();
    // An offered run must load, and with none offered the load must fail.
    EXPECT_EQ(run.engine.StateLoad(), isOffered) << run.saves.ErrorMessage;
    return isOffered ? run.player.gold : kNone;
  }

  TestRun run;
};

TEST_F(SaveSlots, TakeTurnsAndFallBackOnTheOlderOne) {
  EXPECT_EQ(SavedGold(), kNone);
  Save(1);
  EXPECT_FALSE(Files::Exists(File("state2.dat")));
  EXPECT_EQ(Files::Read(File("state1.dat"))->find("playerBag"), std::string::npos);
  Save(2);
  Save(3);
  EXPECT_EQ(SavedGold(), 3);

  // The third save went into state1.dat again, so the damage leaves the second run.
  Files::Write(File("state1.dat"), "damaged");
  EXPECT_EQ(SavedGold(), 2);
  Save(4);  // into the damaged one
  Files::Delete(File("state1.dat"));
  ASSERT_TRUE(run.engine.StateLoad());
  EXPECT_EQ(run.player.gold, 2);

  Save(5);
  run.engine.StateDelete();
  EXPECT_EQ(SavedGold(), kNone);
  EXPECT_EQ(run.saves.ErrorMessage, "");
}

TEST_F(SaveSlots, ComeBeforeTheSingleFileOfOldVersions) {
  Save(1);
  Files::Move(File("state1.dat"), File("RogueState.bytes"));
  EXPECT_EQ(SavedGold(), 1);
  Save(2);
  EXPECT_FALSE(Files::Exists(File("RogueState.bytes")));

  run.engine.StateDelete();
  Files::Write(File("RogueState.bytes"), "no cipher text");
  // The file is offered though it cannot be read; only the load finds out.
  EXPECT_TRUE(run.engine.StateCheck());
  EXPECT_FALSE(run.engine.StateLoad());
  run.engine.StateDelete();
  EXPECT_FALSE(run.engine.StateCheck());
}

TEST_F(SaveSlots, HoldTheOlderOrTheNewerRunWhereverASaveIsKilled) {
  ExpectErrors errors;
  for (const int savesBefore : {1, 2}) {
    int olderCount = 0;
    // Each round lets the save get one step further, until Resume reports that nothing was cut
    // off; that last round must yield 99.
    for (int step = 0, isKilled = 1; isKilled; ++step) {
      SCOPED_TRACE(step);
      run.engine.StateDelete();
      DataPrefs::Remove("state");
      for (int gold = 1; gold <= savesBefore; ++gold) Save(gold);
      Files::StopAfter(step);
      Save(99);
      isKilled = Files::Resume();
      const int gold = SavedGold();
      EXPECT_TRUE(gold == 99 || (isKilled && gold == savesBefore)) << gold;
      olderCount += gold == savesBefore;
    }
    EXPECT_GT(olderCount, 1);
  }
}

TEST_F(SaveSlots, StayEmptyWhileALessonRuns) {
  run.Floor({"@.>"});
  // The lesson comes first because its save must be absent, and the last round leaves isTutorial
  // false.
  for (const bool isLesson : {true, false}) {
    TutorialState::isTutorial = isLesson;
    run.engine.PlayerAutoNearMove(run.Near(2, 0).x, run.Near(2, 0).y);  // saves before a goal
    EXPECT_EQ(run.engine.StateCheck(), !isLesson);
  }
}

TEST_F(SaveSlots, AreWrittenUnaskedOnlyEveryTenSeconds) {
  // Deletes first, so that the check sees only what this call wrote. 39 quarters are 9.75 seconds
  // and too few; 2 more make 10.25.
  const auto savesAfter = [&](int quarters) {
    for (int i = 0; i < quarters; ++i) engine::Clock::Advance(0.25);
    run.engine.StateDelete();
    run.engine.StateSaveWaitTimes();
    return run.engine.StateCheck();
  };
  EXPECT_TRUE(savesAfter(1));
  EXPECT_FALSE(savesAfter(39));
  EXPECT_TRUE(savesAfter(2));
  EXPECT_FALSE(savesAfter(20));
  Save(1);  // puts the next one off
  EXPECT_FALSE(savesAfter(30));
  run.engine.StateSaveDisable();
  EXPECT_FALSE(savesAfter(20));
  run.engine.StateSaveEnable();
  EXPECT_TRUE(savesAfter(0));
}

TEST_F(SaveSlots, GetTheStartOfTheTurnWhenADeveloperAsks) {
  Configure::Parse("Dev.stateSave=true");
  Save(1);
  EXPECT_EQ(SavedGold(), kNone);
  // The new turn starts with gold still at 1, and both later saves write that start.
  run.Wait();
  Save(2);
  Save(3);
  EXPECT_EQ(SavedGold(), 1);
}

}  // namespace
}  // namespace RogueLib
