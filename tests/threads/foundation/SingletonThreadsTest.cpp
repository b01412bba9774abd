/*
 * Checks that a singleton is made once though four threads ask for it together, and that a class
 * with an open constructor is refused.
 */
#include <atomic>
#include <thread>
#include <vector>

#include <gtest/gtest.h>

#include "foundation/scene/Singletons.h"

namespace {

using MarloxLib::Qs::Singleton;

class Account {
 public:
  static inline std::atomic<int> made = 0;
  int number = 7;

 private:
  // The constructor is private, so Singleton needs this to make the one instance.
  friend Singleton<Account>;
  Account() { ++made; }
};

struct Open {};

TEST(Singleton, IsMadeOnceByAnyThread) {
  std::atomic<int> sum = 0;
  {
    std::vector<std::jthread> threads;
    for (int i = 0; i < 4; ++i) {
      threads.emplace_back([&] { sum += Singleton<Account>::Instance().number; });
    }
  }
  EXPECT_EQ(Account::made, 1);
  // The threads were joined at the end of the block above; 4 times 7 is 28.
  EXPECT_EQ(sum, 28);
  EXPECT_EQ(SingletonRepository::GetInstance("Account").To<Account*>(),
            &Singleton<Account>::Instance());
}

TEST(Singleton, RefusesAClassThatAnyoneCanMake) {
  // The second try shows that a refusal leaves no instance behind.
  for (int i = 0; i < 2; ++i) EXPECT_THROW(Singleton<Open>::Instance(), engine::Error);
}

}  // namespace
