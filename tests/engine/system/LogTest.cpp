/*
 * Writes lines to the static log and checks what listeners receive when Deliver is called. Writing
 * only queues a line; delivery hands it to the listeners registered by then, even if one of them
 * throws. The fixture keeps the number of each listener added through it, so that none outlives
 * its test.
 */
#include <string>
#include <utility>
#include <vector>

#include <gtest/gtest.h>

#include "engine/system/Error.h"
#include "engine/system/Log.h"
#include "tests/support/Expect.h"

namespace engine {
namespace {

class LogTest : public ::testing::Test {
 protected:
  // The listeners refer to local variables of the test body, so they must be gone before another
  // test delivers. A number the test has already removed is removed again here.
  ~LogTest() override {
    for (const int number : numbers_) Log::RemoveListener(number);
  }

  int Listen(Log::Listener listener) {
    return numbers_.emplace_back(Log::AddListener(std::move(listener)));
  }

 private:
  ExpectErrors errors_;
  std::vector<int> numbers_;
};

TEST_F(LogTest, ListenersGetLaterLinesWhenDelivered) {
  std::vector<std::string> lines;
  Log::Write("too early");
  const int number = Listen([&](auto text, auto stack, LogKind kind) {
    lines.push_back(std::string(text) + "|" + std::string(stack) + "|" +
                    std::to_string(static_cast<int>(kind)));
  });
  Log::Write("plain");
  Log::Warning("careful");
  Log::Error("bad");
  try {
    throw Error("broken");
  } catch (...) {
    // Takes the text "broken" from the exception in flight, so it has to be called inside the
    // catch block.
    Log::Exception("Shop.Start");
  }
  EXPECT_TRUE(lines.empty());
  Log::Deliver();
  const std::vector<std::string> expected{"plain||0", "careful||1", "bad||2",
                                          "broken|Shop.Start|3"};
  EXPECT_EQ(lines, expected);
  Log::RemoveListener(number);
  Log::Write("too late");
  Log::Deliver();
  EXPECT_EQ(lines, expected);
}

TEST_F(LogTest, ListenersMayThrowLogAndRemoveEachOther) {
  std::vector<std::string> heard;
  // Captured by reference, because the number is known only once the second listener has been
  // added.
  int victim = 0;
  Listen([&](auto text, auto, auto) {
    heard.push_back("first " + std::string(text));
    Log::RemoveListener(victim);
    if (text == "one") Log::Write("two");
    throw Error("thrown");
  });
  victim = Listen([&](auto, auto, auto) { heard.push_back("removed"); });
  Listen([&](auto text, auto, auto) { heard.push_back("last " + std::string(text)); });
  Log::Write("one");
  Log::Deliver();
  // "two" was written during the delivery and waits for the next one.
  EXPECT_EQ(heard, (std::vector<std::string>{"first one", "last one"}));
  Log::Deliver();
  EXPECT_EQ(heard.size(), 4u);
  EXPECT_EQ(heard.back(), "last two");
}

}  // namespace
}  // namespace engine
