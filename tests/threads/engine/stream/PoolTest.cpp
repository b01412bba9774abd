/*
 * Sends 200 pieces of work to the pool, a tenth of which fail, and checks where they run and where
 * their results are told.
 */
#include <thread>

#include <gtest/gtest.h>

#include "engine/stream/Pool.h"
#include "engine/stream/Stream.h"

using namespace engine;

namespace {

TEST(PoolTest, WorkRunsOnPoolThreadsAndIsToldOnTheMainThread) {
  const std::thread::id here = std::this_thread::get_id();
  std::string text(1000, 'x');
  int sum = 0;
  int failures = 0;
  int awayFromHere = 0;
  for (int i = 0; i < 200; ++i) {
    auto work = [text, i, here]() -> std::pair<int, bool> {
      if (i % 10 == 0) throw Error("every tenth fails");
      return {static_cast<int>(text.size()) + i, std::this_thread::get_id() != here};
    };
    Stream<std::pair<int, bool>>::OnPool(work).Subscribe(
        [&, here](const std::pair<int, bool>& result) {
          EXPECT_EQ(std::this_thread::get_id(), here);
          sum += result.first;
          awayFromHere += result.second;
        },
        [&](std::exception_ptr) { ++failures; });
  }
  // Results wait for Finish even when their work is done, so the callbacks can change plain
  // variables without a lock.
  EXPECT_EQ(sum, 0);
  Pool::Finish();
  EXPECT_EQ(failures, 20);
  EXPECT_EQ(awayFromHere, 180);
  // The 180 successes give 1000 each plus their index: 0 to 199 adds up to 19,900, less 1,900 for
  // the failed multiples of ten, so 198,000.
  EXPECT_EQ(sum, 180 * 1000 + 199 * 200 / 2 - 1900);
}

}  // namespace
