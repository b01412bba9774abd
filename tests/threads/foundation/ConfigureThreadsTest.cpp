/*
 * Parses two settings once, then lets four threads read them at the same time.
 */
#include <atomic>
#include <thread>
#include <vector>

#include <gtest/gtest.h>

#include "foundation/Configure.h"

namespace {

TEST(Configure, IsReadOnLoaderThreads) {
  Configure::Parse("Threads.Value=7\nThreads.Flag=true");
  std::atomic<int> sum = 0;
  std::vector<std::jthread> readers;
  for (int i = 0; i < 4; ++i) {
    readers.emplace_back([&] {
      for (int k = 0; k < 1000; ++k) {
        sum += Configure::GetInt("Threads.Value") + Configure::GetBool("Threads.Flag");
      }
    });
  }
  // Destroying a jthread joins it, so the sum is final; each turn adds 7 + 1.
  readers.clear();
  EXPECT_EQ(sum, 4 * 1000 * 8);
}

}  // namespace
