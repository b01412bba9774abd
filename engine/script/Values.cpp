/*
 * Carries values between C++ and Lua: Push puts a Value on the stack, Pull makes one from a stack
 * slot. Plain values are copied, while tables, coroutines and functions of scripts stay in Lua and
 * are held by registry number. Handing one of these back yields the original Lua value, not a
 * wrapper. Texts pass through PushText, which puts stars in place of what LuaState was told to
 * withhold.
 */
#include "engine/script/Core.h"

namespace engine::script {
namespace {

struct LuaFunction {
  // Shared, because a std::function copies its target: all copies use one registry slot, which is
  // freed with the last of them.
  std::shared_ptr<Hold> hold;

  Value operator()(std::span<const Value> arguments) const {
    lua_State* lua = hold->core->Lua();
    StackTop top(lua);
    Reserve(lua, arguments.size());
    lua_rawgeti(lua, LUA_REGISTRYINDEX, hold->number);
    for (const Value& argument : arguments) Push(lua, argument);
    RunScript(lua, static_cast<int>(arguments.size()));
    return Pull(lua, lua_gettop(lua));
  }
};

template <class T>
Value KeepAs(lua_State* lua, int index) {
  Core& core = Core::Of(lua);
  // The shared Core makes sure that it still exists when the Hold gives its number back.
  return std::make_shared<T>(core.shared_from_this(), core.Keep(lua, index));
}

using SharedFunction = std::shared_ptr<const Function>;

// Runs when a script calls a C++ function. The function sits in a userdata in the closure's only
// upvalue, and one result is always returned, nil if the Value is empty.
int CallFunction(lua_State* lua) {
  auto& function = *static_cast<SharedFunction*>(lua_touserdata(lua, lua_upvalueindex(1)));
  std::vector<Value> arguments;
  for (int i = 1; i <= lua_gettop(lua); ++i) arguments.push_back(Pull(lua, i));
  Push(lua, (*function)(arguments));
  return 1;
}

int FreeFunction(lua_State* lua) {
  // Only empties the pointer, which drops this share of the function; the memory itself belongs to
  // Lua.
  static_cast<SharedFunction*>(lua_touserdata(lua, 1))->reset();
  return 0;
}

void PushFunction(lua_State* lua, const SharedFunction& function) {
  // A function that came from a script goes back as itself, so it still equals the original there
  // and gains no layer at each crossing.
  if (const auto* own = function->target<LuaFunction>()) {
    lua_rawgeti(lua, LUA_REGISTRYINDEX, own->hold->number);
    return;
  }
  new (lua_newuserdatauv(lua, sizeof(SharedFunction), 0)) SharedFunction(function);
  // The metatable is on the stack either way, but is new, and so needs its finalizer, only the
  // first time.
  if (luaL_newmetatable(lua, "function")) SetFunction(lua, "__gc", Entry<FreeFunction>);
  lua_setmetatable(lua, -2);
  lua_pushcclosure(lua, Entry<CallFunction>, 1);
}

void PushReference(lua_State* lua, const Reference& reference) {
  if (!reference.IsAlive()) {
    // Checked first, so a destroyed object is never looked at further.
    lua_pushnil(lua);
  } else if (reference.type == &ClassOf<LuaTable>() || reference.type == &ClassOf<LuaThread>()) {
    lua_rawgeti(lua, LUA_REGISTRYINDEX, static_cast<Hold*>(reference.pointer)->number);
  } else {
    PushObject(lua, reference);
  }
}

std::vector<std::string> withheld;
std::string typed;

}  // namespace

void PushText(lua_State* lua, std::string text) {
  // Only a text equal to the typed one as a whole is replaced, while the secrets below are also
  // found within longer texts.
  if (!text.empty() && text == typed) text = "***";
  for (const std::string& secret : withheld) {
    for (size_t at = 0; (at = text.find(secret, at)) != text.npos;) {
      text.replace(at, secret.size(), "***");
    }
  }
  lua_pushlstring(lua, text.data(), text.size());
}

void Push(lua_State* lua, const Value& value) {
  const Value::Content& content = value.content;
  // The cases are positions in Value::Content, so a change to the order of its types must be
  // repeated here.
  switch (content.index()) {
    case 1:
      return lua_pushboolean(lua, *std::get_if<bool>(&content));
    case 2:
      return lua_pushinteger(lua, *std::get_if<int64_t>(&content));
    case 3:
      return lua_pushnumber(lua, *std::get_if<double>(&content));
    case 4:
      return PushText(lua, *std::get_if<std::string>(&content));
    case 5:
      return PushReference(lua, *std::get_if<Reference>(&content));
    case 6:
      return PushFunction(lua, *std::get_if<SharedFunction>(&content));
    default:
      return lua_pushnil(lua);
  }
}

Value Pull(lua_State* lua, int index) {
  switch (lua_type(lua, index)) {
    case LUA_TBOOLEAN:
      return Value::Of(lua_toboolean(lua, index) != 0);
    case LUA_TNUMBER:
      // Keeps Lua's two kinds of number apart: 3 becomes an int64_t and 3.0 a double.
      if (lua_isinteger(lua, index)) return Value::Of(int64_t{lua_tointeger(lua, index)});
      return Value::Of(double{lua_tonumber(lua, index)});
    case LUA_TSTRING: {
      size_t size;
      const char* text = lua_tolstring(lua, index, &size);
      // Charged before the copy is made, so a script that has used up its count is stopped first.
      // The explicit size preserves zero bytes within the text.
      LuaState::CountCopy(size);
      return Value::Of(std::string(text, size));
    }
    case LUA_TTABLE:
      return KeepAs<LuaTable>(lua, index);
    case LUA_TTHREAD:
      return KeepAs<LuaThread>(lua, index);
    case LUA_TFUNCTION: {
      Core& core = Core::Of(lua);
      return Function(
          LuaFunction{std::make_shared<Hold>(core.shared_from_this(), core.Keep(lua, index))});
    }
    case LUA_TUSERDATA: {
      // ObjectAt may answer with a reference to this, so it has to live until ToValue has read it.
      Reference room;
      return ToValue(ObjectAt(lua, index, room));
    }
    default:
      return {};
  }
}

}  // namespace engine::script

void engine::LuaState::Withhold(const std::string& secret) {
  auto& all = script::withheld;
  // An empty secret would be found at every position, and the loop in PushText would never end.
  if (!secret.empty() && std::ranges::count(all, secret) == 0) all.push_back(secret);
}

void engine::LuaState::WithholdTyped(std::string shown) { script::typed = std::move(shown); }
