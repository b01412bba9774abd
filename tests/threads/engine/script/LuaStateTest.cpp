#include <thread>

#include <gtest/gtest.h>

#include "engine/script/LuaState.h"

using namespace engine;

namespace {

// Work on a pool thread may be the last to hold a callback of a script.
TEST(LuaStateThreads, FunctionsMayEndOnAnotherThread) {
  LuaState lua;
  lua.Run("function make(i) return function() return i end end", "threads.lua");
  Value make = lua.Find("make");
  std::vector<Value> dropped;
  for (int i = 0; i < 100; ++i) dropped.push_back(LuaState::Call(make, i));
  std::thread other([mine = std::exchange(dropped, {})]() mutable { mine.clear(); });
  for (int i = 0; i < 100; ++i) {
    EXPECT_EQ(LuaState::Call(LuaState::Call(make, i)), Value(i));
  }
  other.join();
}

}  // namespace
