/*
 * Sets up a Lua state for scripts and runs, finds and calls what is in it. The constructor opens a
 * chosen set of Lua's libraries, then runs kLibrary, which replaces some of their functions, and
 * binds the engine's classes last. Texts go through LoadText, which only compiles, and then
 * through CallWith. Dotted names go through PushFound, which Find and both Has functions share.
 * The instruction count in Core is also charged by CountCopy and read by the scripts' xpcall
 * through isSpent.
 */
#include "engine/script/LuaState.h"

#include <algorithm>
#include <limits>

#include "engine/script/Core.h"
#include "engine/system/Clock.h"
#include "engine/system/GeneralRandom.h"
#include "engine/system/Log.h"

namespace engine {
namespace {

using namespace script;

// What scripts find changed in the standard library. The order in which Lua walks a table by itself
// differs between runs, and with it a seeded run would.
constexpr const char* kLibrary = R"lua(
local log, now, seed, isSpent = ...
local load, tostring, date, time, type = load, tostring, os.date, os.time, type

for _, name in ipairs{"execute", "exit", "getenv", "remove", "rename", "setlocale", "tmpname"} do
  os[name] = nil
end
dofile, loadfile = nil

function _G.load(chunk, name, mode, ...)
  if type(chunk) == "function" then
    local parts = {}
    for part in chunk do
      if part == "" then break end
      parts[#parts + 1] = part
    end
    chunk = table.concat(parts)
  end
  return load(chunk, name, "t", ...)
end

-- Lua counts no instructions in finalizers, nor in the handler of an error that the count raised.
local setmetatable, xpcall, rawget = setmetatable, xpcall, rawget
function _G.setmetatable(t, meta)
  if meta and rawget(meta, "__gc") ~= nil then error("scripts have no finalizers", 2) end
  return setmetatable(t, meta)
end
function _G.xpcall(f, handle, ...)
  return xpcall(f, function(e) if isSpent() then return e end return handle(e) end, ...)
end

-- Lua's own would close a coroutine that the count has ended.
local create, resume, status, close =
  coroutine.create, coroutine.resume, coroutine.status, coroutine.close
function coroutine.wrap(f)
  local thread = create(f)
  local function finish(isFine, ...)
    if isFine then return ... end
    if status(thread) == "dead" then close(thread) end
    error(..., 0)
  end
  return function(...) return finish(resume(thread, ...)) end
end

function print(...)
  local texts = table.pack(...)
  for i = 1, texts.n do texts[i] = tostring(texts[i]) end
  log(table.concat(texts, "\t"))
end

function os.time(parts) return parts and time(parts) or now() end
function os.date(format, at) return date(format or "%c", at or now()) end
math.randomseed(seed)

local next, getmetatable, pairs = next, getmetatable, pairs
local rank = {number = 1, string = 2}

local function before(a, b)
  local rankA, rankB = rank[type(a)], rank[type(b)]
  if rankA ~= rankB then return rankA < rankB end
  return a < b
end

function _G.pairs(t)
  if type(t) ~= "table" or getmetatable(t) or #t > 0 and next(t, #t) == nil then return pairs(t) end
  local keys, others = {}, {}
  for key in next, t do
    local list = rank[type(key)] and keys or others
    list[#list + 1] = key
  end
  table.sort(keys, before)
  table.move(others, 1, #others, #keys + 1, keys)
  local i = 0
  return function()
    local value
    repeat
      i = i + 1
      value = rawget(t, keys[i])
    until value ~= nil or i > #keys
    return keys[i], value
  end, t
end
)lua";

// Opens just the libraries listed. There is no io, package or debug among them, so scripts have
// neither `io` nor `require`.
void OpenLibraries(lua_State* lua) {
  constexpr luaL_Reg kLibraries[] = {
      {"_G", luaopen_base},       {"coroutine", luaopen_coroutine}, {"table", luaopen_table},
      {"string", luaopen_string}, {"math", luaopen_math},           {"utf8", luaopen_utf8},
      {"os", luaopen_os},
  };
  for (const luaL_Reg& library : kLibraries) {
    // The last argument also stores the library as a global. The call leaves the library on the
    // stack as well, hence the pop.
    luaL_requiref(lua, library.name, library.func, 1);
    lua_pop(lua, 1);
  }
  // Comes before the constructor runs kLibrary, so what that chunk saves in its locals is whatever
  // stands in the globals after this call.
  CountLibrary(lua);
}

// Whole seconds since 1970, as Lua's os.time gives them. For example, 621'355'968'010'000'000
// ticks are 62'135'596'801 seconds, less kYear1970 is 1.
int64_t UnixTime() {
  constexpr int64_t kTicksPerSecond = 10'000'000, kYear1970 = 62'135'596'800;
  return Clock::UtcNowTicks() / kTicksPerSecond - kYear1970;
}

// Leaves what the dotted name leads to.
void PushFound(lua_State* lua, std::string_view name) {
  lua_pushglobaltable(lua);
  // "Hooks.OnRequest" first yields "Hooks" and drops six characters with the dot, then yields
  // "OnRequest"; the min keeps the last part, which has no dot after it, from removing more than
  // is left. An empty name leaves the table of globals itself.
  while (!name.empty()) {
    // A number, a nil or the like on the way ends the walk with nil instead of an error.
    if (!lua_istable(lua, -1) && !lua_isuserdata(lua, -1)) return lua_pushnil(lua);
    std::string_view part = name.substr(0, name.find('.'));
    name.remove_prefix(std::min(part.size() + 1, name.size()));
    lua_pushlstring(lua, part.data(), part.size());
    // This can run a script's metatable functions, so a mere lookup may throw.
    GetMember(lua);
  }
}

// Serves twice: as the chunk name of kLibrary and as the mark by which HasScriptedFunction tells
// its functions from those of scripts.
constexpr char kLibraryName[] = "library";

Value LoadText(lua_State* lua, std::string_view text, const std::string& name) {
  StackTop top(lua);
  if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);  // some editors begin a file so
  // The "@" makes Lua treat the name as a file name, so messages and short_src show it without the
  // sign. Mode "t" refuses precompiled chunks, as the load that scripts get does.
  if (luaL_loadbufferx(lua, text.data(), text.size(), ("@" + name).c_str(), "t") != LUA_OK) {
    Value raised = Pull(lua, lua_gettop(lua));
    throw ScriptError(raised.ToText(), raised);
  }
  return Pull(lua, lua_gettop(lua));
}

}  // namespace

LuaState::LuaState() : core_(std::make_shared<Core>()) {
  OpenLibraries(core_->Lua());
  // The arguments must keep the order of the chunk's first line: log, now, seed, isSpent. The last
  // function holds a bare pointer because the Lua state keeps it; a shared_ptr there would let the
  // Core keep itself alive.
  Call(LoadText(core_->Lua(), kLibrary, kLibraryName),
       std::function([](std::string text) { Log::Write(text); }), std::function(UnixTime),
       GeneralRandom::Range(0, std::numeric_limits<int32_t>::max()),
       std::function([core = core_.get()] { return core->instructionsLeft < 0; }));
  BindClasses(core_->Lua());
}

// Closes explicitly, since each Hold that C++ still has shares the Core and may outlive this
// object.
LuaState::~LuaState() { core_->Close(); }

void LuaState::Run(std::string_view text, const std::string& name) {
  Call(LoadText(core_->Lua(), text, name));
}

std::string LuaState::SyntaxError(std::string_view text, const std::string& name) {
  try {
    // Compiles in a state of its own, so no running game state is needed or touched. The compiled
    // chunk is dropped without a call.
    const LuaState state;
    LoadText(state.core_->Lua(), text, name);
    return {};
  } catch (const Error& error) {
    return error.what();
  }
}

Value LuaState::Find(std::string_view dottedName) const {
  lua_State* lua = core_->Lua();
  StackTop top(lua);
  PushFound(lua, dottedName);
  return Pull(lua, lua_gettop(lua));
}

bool LuaState::HasFunction(std::string_view dottedName) const {
  lua_State* lua = core_->Lua();
  StackTop top(lua);
  try {
    PushFound(lua, dottedName);
  } catch (const ScriptError&) {
    return false;  // a script's metatable failed
  }
  return lua_isfunction(lua, -1);
}

// False for functions written in C++, for those that kLibrary defines, and for names that lead to
// no function.
bool LuaState::HasScriptedFunction(std::string_view dottedName) const {
  if (!HasFunction(dottedName)) return false;
  lua_State* lua = core_->Lua();
  StackTop top(lua);
  PushFound(lua, dottedName);
  lua_Debug origin{};
  // The ">" takes the function from the top of the stack. Lua reports "C" in `what` for native
  // functions, which includes the closures made by PushFunction, and "Lua" for those written in a
  // script.
  lua_getinfo(lua, ">S", &origin);
  return std::string_view(origin.what) == "Lua" &&
         std::string_view(origin.short_src) != kLibraryName;
}

// Costs nothing when no script is asking. The charge is taken before the check, so the count stays
// below zero after the throw, and isSpent then reports true.
void LuaState::CountCopy(size_t bytes) {
  if (!Core::asking || bytes == 0) return;
  Core::asking->instructionsLeft -= Core::ToRead(bytes);
  if (Core::asking->instructionsLeft < 0) throw Error("the script makes the game copy too much");
}

// An empty span is a call without arguments. A value that is no function throws here, before Lua
// is involved.
Value LuaState::CallWith(const Value& function, std::span<const Value> arguments) {
  const Function* called = function.ToFunction();
  if (!called) throw Error("there is no function to call");
  return (*called)(arguments);
}

}  // namespace engine
