/*
 * Writes log lines from four threads while the main thread delivers them, and checks that none is
 * lost.
 */
#include <thread>
#include <vector>

#include <gtest/gtest.h>

#include "engine/system/Log.h"

namespace engine {
namespace {

TEST(LogTest, LinesOfAllThreadsArrive) {
  int count = 0;
  const int listener = Log::AddListener([&](auto, auto, auto) { ++count; });
  std::vector<std::thread> threads;
  for (int i = 0; i < 4; ++i) {
    threads.emplace_back([] {
      for (int line = 0; line < 25; ++line) Log::Write("from a thread");
    });
  }
  // Delivers while the threads may still be writing; the call after the joins fetches the rest of
  // the 4 * 25 = 100 lines.
  for (int i = 0; i < 10; ++i) Log::Deliver();
  for (std::thread& thread : threads) thread.join();
  Log::Deliver();
  EXPECT_EQ(count, 100);
  Log::RemoveListener(listener);
}

}  // namespace
}  // namespace engine
