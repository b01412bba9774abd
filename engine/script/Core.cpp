#include "engine/script/Core.h"

#include <algorithm>
#include <climits>
#include <cstdlib>
#include <new>

#include "engine/system/Clock.h"

namespace engine::script {
namespace {

constexpr size_t kMostBytes = 256 << 20;
constexpr size_t kMostBytesAtOnce = 32 << 20;      // one instruction may read a whole text
constexpr int64_t kMostInstructions = 50'000'000;  // some tenths of a second
constexpr int kInstructionsPerLook = 1000;
// Of the processor, in one frame: one instruction may compare two huge texts.
constexpr int kMostSeconds = 20;
constexpr int kBytesPerInstruction = 16;
constexpr size_t kLargeBlock = 64 << 10;  // takes longer than many instructions to fill
constexpr char kTooLong[] = "the script takes too long";
constexpr char kTrace = 0;  // its address is the key of the last error's text

// Keeps the text of an error together with the calls that led to it. Scripts may have changed how a
// text becomes one, and nothing is counted here after an error that the count raised.
int KeepTrace(lua_State* lua) {
  if (lua_type(lua, 1) != LUA_TSTRING) luaL_tolstring(lua, 1, nullptr);
  luaL_traceback(lua, lua, lua_tostring(lua, -1), 1);
  lua_rawsetp(lua, LUA_REGISTRYINDEX, &kTrace);
  lua_settop(lua, 1);
  return 1;
}

// Once the budget is spent every instruction fails, so that catching the error is of no use.
void CountInstructions(lua_State* lua, lua_Debug*) {
  Core& core = Core::Of(lua);
  core.instructionsLeft -= lua_gethookcount(lua);
  if (core.frame != Clock::FrameCount()) core.StartClock();
  if (std::clock() - core.start > kMostSeconds * CLOCKS_PER_SEC) core.instructionsLeft = -1;
  const bool isSpent = core.instructionsLeft < 0;
  lua_sethook(lua, CountInstructions, LUA_MASKCOUNT, isSpent ? 1 : kInstructionsPerLook);
  core.Spend(lua, 0);
}

[[noreturn]] void ThrowError(lua_State* lua) {
  Value raised = Pull(lua, lua_gettop(lua));
  lua_rawgetp(lua, LUA_REGISTRYINDEX, &kTrace);
  const char* trace = lua_tostring(lua, -1);
  // There is none when the memory did not suffice.
  std::string text = trace                                ? trace
                     : Core::Of(lua).instructionsLeft < 0 ? kTooLong
                                                          : "not enough memory for the script";
  lua_pushnil(lua);
  lua_rawsetp(lua, LUA_REGISTRYINDEX, &kTrace);
  throw ScriptError(text, std::move(raised));
}

}  // namespace

Core::Core() {
  main_ = lua_newstate(&Allocate, this);
  if (!main_) throw std::bad_alloc();
  current = main_;
  *static_cast<Core**>(lua_getextraspace(main_)) = this;  // new threads get a copy of it
  lua_sethook(main_, CountInstructions, LUA_MASKCOUNT, kInstructionsPerLook);
}

Core::~Core() { Close(); }

void Core::Close() {
  // What scripts held may end with functions of theirs: those count as dropped.
  if (lua_State* lua = std::exchange(main_, nullptr)) lua_close(lua);
}

lua_State* Core::Lua() const {
  if (!main_) throw Error("the scripts have ended");
  return current;
}

void Core::Spend(lua_State* lua, int64_t instructions) {
  instructionsLeft -= std::min(instructions, kMostInstructions + 1);
  if (instructionsLeft < 0) luaL_error(lua, kTooLong);
}

void Core::StartClock() { frame = Clock::FrameCount(), start = std::clock(); }

int64_t Core::ToRead(size_t bytes) { return static_cast<int64_t>(bytes / kBytesPerInstruction); }

bool Core::HasCutOff(lua_State* coroutine) { return lua_gethookcount(coroutine) == 1; }

int Core::Keep(lua_State* lua, int index) {
  {
    std::lock_guard lock(mutex_);
    for (int number : dropped_) luaL_unref(lua, LUA_REGISTRYINDEX, number);
    dropped_.clear();
  }
  lua_pushvalue(lua, index);
  return luaL_ref(lua, LUA_REGISTRYINDEX);
}

void Core::Drop(int number) {
  if (std::this_thread::get_id() != thread_) {
    std::lock_guard lock(mutex_);
    dropped_.push_back(number);
  } else if (main_) {
    luaL_unref(current, LUA_REGISTRYINDEX, number);
  }
}

void* Core::Allocate(void* of, void* block, size_t size, size_t wanted) {
  Core& core = *static_cast<Core*>(of);
  if (!block) size = 0;  // it then tells what the block is for
  if (wanted == 0) {
    std::free(block);
    core.bytes_ -= size;
    return nullptr;
  }
  bool isScript = !core.current;
  if (isScript && wanted > size) {
    if (core.bytes_ + wanted - size > kMostBytes || wanted > kMostBytesAtOnce) return nullptr;
    core.instructionsLeft -= ToRead(wanted);
    if (wanted >= kLargeBlock && core.instructionsLeft < 0) return nullptr;
  }
  void* made = std::realloc(block, wanted);
  if (made) core.bytes_ += wanted - size;
  if (!made && !isScript) std::abort();
  return made;
}

void Reserve(lua_State* lua, size_t count) {
  if (count > INT_MAX / 2 || !lua_checkstack(lua, static_cast<int>(count) + LUA_MINSTACK)) {
    throw Error("the script has no room for more calls");
  }
}

void PushError(lua_State* lua) {
  lua_settop(lua, 0);
  try {
    throw;
  } catch (const ScriptError& error) {
    Push(lua, error.value);
  } catch (const std::exception& error) {
    luaL_where(lua, 1);
    PushText(lua, error.what());
    lua_concat(lua, 2);
  } catch (...) {
    lua_pushstring(lua, "unknown error");
  }
}

void RunScript(lua_State* lua, int arguments) {
  int function = lua_gettop(lua) - arguments;
  lua_pushcfunction(lua, KeepTrace);
  lua_insert(lua, function);
  Core& core = Core::Of(lua);
  lua_State* before = std::exchange(core.current, nullptr);
  if (core.depth++ == 0) core.instructionsLeft = kMostInstructions, core.StartClock();
  int status = lua_pcall(lua, arguments, 1, function);
  --core.depth;
  core.current = before;
  if (status != LUA_OK) ThrowError(lua);
  lua_remove(lua, function);
}

void GetMember(lua_State* lua) {
  if (lua_istable(lua, -2)) {
    lua_pushvalue(lua, -1);
    if (lua_rawget(lua, -3) != LUA_TNIL || !lua_getmetatable(lua, -3)) {
      lua_replace(lua, -3);
      lua_pop(lua, 1);
      return;
    }
    lua_pop(lua, 2);
  }
  lua_pushcfunction(lua, [](lua_State* inside) {
    lua_gettable(inside, 1);
    return 1;
  });
  lua_insert(lua, -3);
  RunScript(lua, 2);
}

}  // namespace engine::script
