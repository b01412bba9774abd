/*
 * Checks how messages are formatted, buffered, rewritten by scripts and compared between two runs.
 * The fixture listens to the engine's log and turns each message into a line that starts with the
 * number of its kind, so tests can compare kind and text together. Some expectations depend on
 * Debug::IsEnable(), because a build with debugging off writes fewer lines.
 */
#include <gmock/gmock.h>

#include "engine/system/Error.h"
#include "engine/system/Log.h"
#include "foundation/log/Debug.h"
#include "foundation/log/DuplicationChecker.h"
#include "foundation/log/LogBuffer.h"
#include "foundation/ports/ScriptHooks.h"
#include "tests/support/Expect.h"

namespace {

using Marlox::Qs::Debug;
using Marlox::Qs::DuplicationChecker;
using MarloxLib::LogBuffer;
using testing::ElementsAre;
using testing::HasSubstr;

class LogTest : public testing::Test {
 protected:
  ~LogTest() override { engine::Log::RemoveListener(listener_); }

  // Delivers waiting messages to the listener first, then hands over the collected lines and
  // empties the store, so each call returns only what was logged since the one before.
  std::vector<std::string> Lines() {
    engine::Log::Deliver();
    return std::exchange(lines_, {});
  }

 private:
  std::vector<std::string> lines_;
  // The listener holds `this`, so the destructor has to remove it before the fixture is gone. It
  // is declared after lines_, which therefore exists by the time a message can arrive.
  int listener_ = engine::Log::AddListener(
      [this](std::string_view text, std::string_view, engine::LogKind kind) {
        lines_.push_back(std::to_string(int(kind)) + " " + std::string(text));
      });
};

TEST_F(LogTest, DebugMarksItsLines) {
  // With debugging off, even the Exception level neither writes nor throws, in contrast to the
  // last check of this test.
  if (!Debug::IsEnable()) {
    Debug::Log("unseen", Debug::LEVEL::Exception);
    EXPECT_THAT(Lines(), ElementsAre());
    return;
  }
  Debug::Log("a", Debug::LEVEL::Warning, Debug::COLOR::Red, Debug::TYPE::Bold);
  Debug::Log(0.5f);
  // FEED::Space puts the items on one line, "1 2"; the map below uses the default and gets a line
  // break between its items.
  Debug::Log(std::vector<int>{1, 2}, Debug::LEVEL::Normal, Debug::COLOR::None, Debug::TYPE::None,
             Debug::FEED::Space);
  Debug::Log(OrderedMap<std::string, int>{{"b", 1}, {"a", 2}});
  Debug::Log(std::vector<std::vector<int>>{{1, 2, 3}, {4}});
  EXPECT_THAT(Lines(), ElementsAre("1 <b><color=red>a</color></b>", "0 0.5", "0 1 2",
                                   "0 b = 1\na = 2", "0 1,2\n3,\n4,"));
  Debug::Log(engine::Error("broken"));
  EXPECT_THAT(Lines(), ElementsAre(HasSubstr("engine.Error: broken\nInnerException : \nMessage : "
                                             "broken\nSource : \n")));
  EXPECT_THROW(Debug::Log("a", Debug::LEVEL::Exception), engine::Error);
}

TEST_F(LogTest, BufferKeepsTheNewestLines) {
  LogBuffer buffer;
  buffer.reset(101);
  std::string last;
  for (int i = 1; i <= 150; ++i) {
    buffer.add(std::to_string(i));
    if (i > 50) last += std::to_string(i) + "\n";
  }
  EXPECT_TRUE(buffer.isCheckUpdated());
  EXPECT_EQ(buffer.getViewLog(100, true), last);
  EXPECT_FALSE(buffer.isCheckUpdated());
  EXPECT_EQ(buffer.getViewLog(1000, true), "");  // a full ring begins where it ends
}

TEST_F(LogTest, BufferShowsTheCurrentBlock) {
  LogBuffer buffer;
  // Before reset the buffer has no places, so this line is dropped and does not turn up in the
  // views below.
  buffer.add("nowhere to go");
  buffer.reset(5);
  buffer.addNewLine();
  EXPECT_EQ(buffer.getViewLog(9, true), "");
  for (const char* line : {"A", "B"}) buffer.add(line);
  buffer.addNewLine();
  buffer.addNewLine();
  // Two blank lines in a row leave the current block empty, so A and B are no longer shown
  // although the ring may still hold them.
  EXPECT_EQ(buffer.getViewLog(3), "");
  for (const char* line : {"C", "D"}) buffer.add(line);
  EXPECT_EQ(buffer.getViewLog(3), "C\nD\n");
  // With true the view does not stop at the start of the block: it goes back three lines, so the
  // blank line before C appears as well.
  EXPECT_EQ(buffer.getViewLog(3, true), "\nC\nD\n");
}

TEST_F(LogTest, ScriptsRewriteMessages) {
  struct Patch : ScriptHooks {
    using ScriptHooks::ExecuteSafe;
    // Gets each added line as its first argument. Only a non-empty string replaces the line: "old"
    // becomes "new", while the number 7 and the empty string leave "number" and "kept" as they
    // were.
    engine::Value ExecuteSafe(std::string_view name,
                              std::span<const engine::Value> arguments) override {
      EXPECT_EQ(name, "Hooks.MessagePatch");
      const std::string line = arguments[0].To<std::string>();
      if (line == "number") return 7;
      return line == "old" ? "new" : "";
    }
  };
  Patch patch;
  const Port<ScriptHooks> patchPort(patch);
  LogBuffer buffer;
  buffer.reset(4);
  for (const char* line : {"old", "number", "kept"}) buffer.add(line);
  EXPECT_EQ(buffer.getViewLog(3), "new\nnumber\nkept\n");
}

// SET records a sequence of lines and CHECK compares a second one with it by position. "a"
// matches, "x" differs from the recorded "b" at 2, and "c" at 3 has no recorded partner, so its
// report has no [sim] part and the recorded lines are listed too. With debugging off, only the two
// exceptions remain.
TEST_F(LogTest, CheckerReportsEveryDifference) {
  ExpectErrors errors;
  DuplicationChecker::Reset();
  DuplicationChecker::SetMode(DuplicationChecker::MODE::SET);
  for (const char* line : {"a", "b"}) DuplicationChecker::Set(line);
  EXPECT_THAT(Lines(), ElementsAre());
  DuplicationChecker::SetMode(DuplicationChecker::MODE::CHECK);
  for (const char* line : {"a", "x", "c"}) DuplicationChecker::Set(line);
  if (!Debug::IsEnable()) {
    EXPECT_THAT(Lines(), ElementsAre("3 error exception", "3 error exception"));
    return;
  }
  EXPECT_THAT(
      Lines(),
      ElementsAre("0 <color=red><b>Duplication Check Error : 2</b></color>\n[view]\nx\n[sim]\nb",
                  "3 error exception",
                  "0 <color=red><b>Duplication Check Error : 3</b></color>\n[view]\nc",
                  "0 DuplicationChecker lines=3\na\nb\n", "3 error exception"));
}

}  // namespace
