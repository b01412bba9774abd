/*
 * Times the calls between C++ and Lua, and calls by name within C++. Counter is the common target:
 * it is registered once, and the scripts reach its operations and its field through that
 * registration. RunByHand runs the same script against a binding written directly with the Lua
 * API, as the measure for the registered one. The last benchmarks call by name or through a hook.
 */
#include <benchmark/benchmark.h>
#include <lua5.4/lua.hpp>

#include "engine/object/Calls.h"
#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/script/LuaState.h"

using namespace engine;

namespace {

class Counter : public Component {
 public:
  int sum = 0;
  int Add(int a, int b) { return sum += a * b; }
  void Take(int a) { sum += a; }
};

// Initialising this constant does the registration, so it is done before main starts the
// benchmarks.
const bool registered = [] {
  Registry::Class<Counter, Component>("Counter")
      .ForScripts()
      .Fields<&Counter::sum>()
      .Operations<&Counter::Add, &Counter::Take>();
  return true;
}();

// Has to match the 1000 in both scripts, as the items per second are worked out from it.
constexpr int kCallsPerRun = 1000;
constexpr const char* kAdd = "function run(o) for i = 1, 1000 do o:Add(i, 2) end end";
constexpr const char* kRead = "function run(o) for i = 1, 1000 do local sum = o.sum end end";

void RunRegistered(benchmark::State& state, const char* script) {
  LuaState lua;
  lua.Run(script, "bench.lua");
  Value run = lua.Find("run");
  Counter& counter = SceneObject::Create("Counter")->Add<Counter>();
  for (auto _ : state) LuaState::Call(run, &counter);
  state.SetItemsProcessed(state.iterations() * kCallsPerRun);
  Scenes::Clear();
}
BENCHMARK_CAPTURE(RunRegistered, Operation, kAdd);
BENCHMARK_CAPTURE(RunRegistered, Field, kRead);

// What a registered operation with two arguments is measured by: it may take three times as long.
int AddByHand(lua_State* lua) {
  // The userdata holds a pointer to the counter, hence the second dereference. Since o:Add(i, 2)
  // passes o first, the numbers are at 2 and 3. A value with another metatable raises a Lua error.
  auto* counter = static_cast<Counter*>(*static_cast<void**>(luaL_checkudata(lua, 1, "Counter")));
  auto a = static_cast<int>(luaL_checkinteger(lua, 2));
  auto b = static_cast<int>(luaL_checkinteger(lua, 3));
  lua_pushinteger(lua, counter->Add(a, b));
  return 1;
}

void RunByHand(benchmark::State& state) {
  Counter& counter = SceneObject::Create("Counter")->Add<Counter>();
  lua_State* lua = luaL_newstate();
  if (luaL_dostring(lua, kAdd) != LUA_OK) state.SkipWithError("the script fails");
  *static_cast<void**>(lua_newuserdatauv(lua, sizeof(void*), 0)) = &counter;
  // The name has to be the one that AddByHand checks for. The new metatable lies above the
  // userdata; the table with Add becomes its __index, and setting the metatable leaves the
  // userdata on top again.
  luaL_newmetatable(lua, "Counter");
  lua_newtable(lua);
  lua_pushcfunction(lua, AddByHand);
  lua_setfield(lua, -2, "Add");
  lua_setfield(lua, -2, "__index");
  lua_setmetatable(lua, -2);
  for (auto _ : state) {
    lua_getglobal(lua, "run");
    // The function now lies above the userdata, so -2 is the userdata. The call removes the
    // function and this copy, and the stack is ready for the next iteration.
    lua_pushvalue(lua, -2);
    lua_call(lua, 1, 0);
  }
  state.SetItemsProcessed(state.iterations() * kCallsPerRun);
  lua_close(lua);
  Scenes::Clear();
}
BENCHMARK(RunByHand);

// Calls by name from C++: under 150 ns.
void SendByName(benchmark::State& state) {
  SceneObject* object = SceneObject::Create("Counter");
  object->Add<Counter>();
  for (auto _ : state) Send(*object, "Take", 3);
  Scenes::Clear();
}
BENCHMARK(SendByName);

void CallOperationByName(benchmark::State& state) {
  Counter& counter = SceneObject::Create("Counter")->Add<Counter>();
  const Value arguments[] = {2, 3};
  for (auto _ : state) {
    // The operation is looked up by its name inside the loop, so the search is part of the time.
    Value sum =
        ClassInfo::Call(ReferTo(&counter), counter.Class().FindOperations("Add"), arguments);
    benchmark::DoNotOptimize(sum);
  }
  Scenes::Clear();
}
BENCHMARK(CallOperationByName);

// A hook of the scripts, called with one object.
void CallHook(benchmark::State& state) {
  LuaState lua;
  lua.Run("Hooks = {} function Hooks.Frame(o) return o end", "bench.lua");
  Counter& counter = SceneObject::Create("Counter")->Add<Counter>();
  for (auto _ : state) {
    // Unlike in RunRegistered, the function is found anew for each call, so the time includes the
    // way through the table Hooks.
    Value result = LuaState::Call(lua.Find("Hooks.Frame"), &counter);
    benchmark::DoNotOptimize(result);
  }
  Scenes::Clear();
}
BENCHMARK(CallHook);

}  // namespace
