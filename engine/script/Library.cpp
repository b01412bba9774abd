// What the functions of Lua's library cost. Lua counts the instructions of scripts, but none pass
// inside such a function, and some take as long as their arguments say.

#include <algorithm>
#include <cmath>
#include <string_view>

#include "engine/script/Core.h"
#include "engine/script/PatternWork.h"

namespace engine::script {
namespace {

using Cost = int64_t (*)(lua_State* lua);

// Upvalue: the library's own function.
template <Cost cost>
int Counted(lua_State* lua) {
  Core::Of(lua).Spend(lua, cost(lua));
  return lua_tocfunction(lua, lua_upvalueindex(1))(lua);
}

// --- tables: their length may be what a script says ---

int64_t Distance(lua_Integer first, lua_Integer last) {
  if (last < first) return 0;
  const uint64_t distance = static_cast<uint64_t>(last) - static_cast<uint64_t>(first);
  return static_cast<int64_t>(std::min<uint64_t>(distance, INT64_MAX));
}

lua_Integer LengthAt1(lua_State* lua) {
  return lua_istable(lua, 1) || lua_isuserdata(lua, 1) ? luaL_len(lua, 1) : 0;
}

// A script's own __len could tell the library another length than it told here.
lua_Integer CertainLengthAt1(lua_State* lua) {
  if (lua_istable(lua, 1) && luaL_getmetafield(lua, 1, "__len") != LUA_TNIL)
    luaL_error(lua, "a table with a __len cannot be changed by this function");
  return LengthAt1(lua);
}

int64_t ToMove(lua_State* lua) { return Distance(lua_tointeger(lua, 2), lua_tointeger(lua, 3)); }

int64_t ToInsert(lua_State* lua) {
  const lua_Integer length = CertainLengthAt1(lua);
  return lua_gettop(lua) == 3 ? Distance(lua_tointeger(lua, 2), length) : 0;
}

int64_t ToRemove(lua_State* lua) {
  const lua_Integer length = CertainLengthAt1(lua);
  return lua_isnoneornil(lua, 2) ? 0 : Distance(lua_tointeger(lua, 2), length);
}

int64_t ToCompare(lua_State* lua, int a, int b) {
  if (lua_type(lua, a) != LUA_TSTRING || lua_type(lua, b) != LUA_TSTRING) return 0;
  return Core::ToRead(std::min<size_t>(lua_rawlen(lua, a), lua_rawlen(lua, b)));
}

int IsLess(lua_State* lua) {
  Core::Of(lua).Spend(lua, ToCompare(lua, 1, 2));
  lua_pushboolean(lua, lua_compare(lua, 1, 2, LUA_OPLT));
  return 1;
}

int64_t ToSort(lua_State* lua) {
  if (lua_isnoneornil(lua, 2)) {
    lua_settop(lua, 1);
    lua_pushcfunction(lua, IsLess);
  }
  const auto length = static_cast<double>(std::max<lua_Integer>(CertainLengthAt1(lua), 1));
  return static_cast<int64_t>(std::min(length * std::log2(length), 1e18));
}

template <int first>  // the argument that says where to begin; the next one is the end
int64_t ToList(lua_State* lua) {
  if (lua_isnoneornil(lua, first + 1)) {
    const lua_Integer length = LengthAt1(lua);
    lua_settop(lua, first);
    lua_pushinteger(lua, length);
  }
  return Distance(luaL_optinteger(lua, first, 1), lua_tointeger(lua, first + 1));
}

// --- texts ---

std::string_view TextAt(lua_State* lua, int index) {
  size_t size = 0;
  const char* text = lua_tolstring(lua, index, &size);
  return {text ? text : "", size};
}

int64_t ToRepeat(lua_State* lua) {  // what it makes is counted as memory
  return TextAt(lua, 1).empty() && TextAt(lua, 3).empty() ? lua_tointeger(lua, 2) : 0;
}

template <Until until>
int64_t ToSearch(lua_State* lua) {
  const std::string_view text = TextAt(lua, 1), pattern = TextAt(lua, 2);
  Core::Of(lua).Spend(lua, Core::ToRead(pattern.size()));
  const auto size = static_cast<lua_Integer>(text.size());
  lua_Integer from = until == Until::LastMatch ? 0 : lua_tointeger(lua, 3);
  from = from > 0 ? from - 1 : from < 0 ? std::max<lua_Integer>(size + from, 0) : 0;
  if (from > size) return 0;
  const bool isPlain = until == Until::FirstMatch && lua_toboolean(lua, 4);
  if (isPlain || pattern.find_first_of("^$*+?.([%-") == pattern.npos)
    return size / 64 * static_cast<int64_t>(pattern.size());
  return StepsToMatch(text, pattern, static_cast<size_t>(from), until,
                      Core::Of(lua).instructionsLeft + 1);
}

// Each coroutine counts for itself, and tells only after many instructions.
int64_t ToBegin(lua_State*) { return 1000; }
int64_t ToGoOn(lua_State*) { return 1; }

// Closes the variables that the coroutine has left open, with functions of the script.
int64_t ToClose(lua_State* lua) {
  lua_State* coroutine = lua_tothread(lua, 1);
  if (coroutine && Core::HasCutOff(coroutine))
    luaL_error(lua, "a coroutine that takes too long cannot be closed");
  return 0;
}

int64_t ToCollect(lua_State* lua) {
  return TextAt(lua, 1) == "count" ? 0 : int64_t{lua_gc(lua, LUA_GCCOUNT)} * 32;
}

}  // namespace

void CountLibrary(lua_State* lua) {
  struct Row {
    const char* library;
    const char* function;
    lua_CFunction counted;
  };
  constexpr Row kRows[] = {
      {"table", "move", Counted<ToMove>},
      {"table", "insert", Counted<ToInsert>},
      {"table", "remove", Counted<ToRemove>},
      {"table", "unpack", Counted<ToList<2>>},
      {"table", "concat", Counted<ToList<3>>},
      {"table", "sort", Counted<ToSort>},
      {"string", "rep", Counted<ToRepeat>},
      {"string", "find", Counted<ToSearch<Until::FirstMatch>>},
      {"string", "match", Counted<ToSearch<Until::FirstMatch>>},
      {"string", "gsub", Counted<ToSearch<Until::LastMatch>>},
      {"string", "gmatch", Counted<ToSearch<Until::EachMatch>>},
      {"coroutine", "create", Counted<ToBegin>},
      {"coroutine", "resume", Counted<ToGoOn>},
      {"coroutine", "close", Counted<ToClose>},
      {"_G", "collectgarbage", Counted<ToCollect>},
  };
  for (const Row& row : kRows) {
    lua_getglobal(lua, row.library);
    lua_getfield(lua, -1, row.function);
    lua_pushcclosure(lua, row.counted, 1);
    lua_setfield(lua, -2, row.function);
    lua_pop(lua, 1);
  }
}

}  // namespace engine::script
