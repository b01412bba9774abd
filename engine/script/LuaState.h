#pragma once

// The scripts of the game: one Lua state, used on the main thread only. Scripts reach every class
// that is registered ForScripts() (engine/object/Registry.h) under its dotted name; create the
// state when all classes are registered.
//
//   LuaState lua;
//   lua.Run(text, "enemy.lua");                        // throws ScriptError, as every call does
//   if (lua.HasFunction("Hooks.OnRequest")) {
//     Value answer = LuaState::Call(lua.Find("Hooks.OnRequest"), &request, 3);
//   }
//
// What scripts see:
//   local cell = RogueLib.POINT(3, 4)                  a constructor
//   cell.x = RogueLib.DIRECTION.NORTH                  fields, properties, enumerations
//   map:SetCell(cell, true)                            operations, chosen by their arguments
//   next = cell + RogueLib.DIRECTION.NORTH             static ones listed as __add, __sub, __eq
//   for i = 0, #list - 1 do print(list[i]) end         lists and arrays count from 0
//   list:Add(5)                                        also Insert(i, x), RemoveAt(i), Clear()
//   for id, row in pairs(rows) do ... end              lists and maps
//   rows[7] = nil                                      removes from a map
//
// Objects go by reference, and the same object is always the same Lua value. Tables become lists
// and maps where C++ takes one; list:ToTable() is the way back. A function becomes a std::function.
// A destroyed object arrives as nil, and using one that a script has kept is an error. A script may
// keep whatever it is given: hand out what is no Object of the engine as a shared_ptr, or let its
// class derive from std::enable_shared_from_this. Only what a std::function lends by reference ends
// with the call.
//
// Scripts are downloaded. They get neither files, processes nor native code, and only so much
// memory. Date, chance and print go through the engine.

#include <memory>
#include <string>
#include <string_view>

#include "engine/object/Convert.h"
#include "engine/script/LuaTable.h"

namespace engine {

// An error that a script raised, with its place and the calls that led there. On its way back into
// a script it is the value that was raised.
class ScriptError : public Error {
 public:
  ScriptError(const std::string& text, Value value) : Error(text), value(std::move(value)) {}
  Value value;
};

class LuaState {
 public:
  LuaState();
  ~LuaState();
  LuaState(const LuaState&) = delete;
  LuaState& operator=(const LuaState&) = delete;

  // Runs a text as one chunk. `name` stands in error messages.
  void Run(std::string_view text, const std::string& name);
  // Why such a text is no Lua, with name and line; empty when it is. Nothing of it runs.
  static std::string SyntaxError(std::string_view text, const std::string& name);

  // What a dotted name such as "Hooks.OnRequest" leads to: a function, a table, any value, or none.
  // Functions, tables and threads stay alive as long as the value does.
  Value Find(std::string_view dottedName) const;
  bool HasFunction(std::string_view dottedName) const;
  bool HasScriptedFunction(std::string_view dottedName) const;  // none of Lua's own or the game's

  // Calls a function; its first result.
  template <class... Arguments>
  static Value Call(const Value& function, const Arguments&... arguments) {
    const Value given[] = {Value(arguments)..., Value()};
    return CallWith(function, std::span(given, sizeof...(Arguments)));
  }
  static Value CallWith(const Value& function, std::span<const Value> arguments);

  // Scripts get stars in its place from now on, wherever it is shown or stored: what the player may
  // read, and nobody may send away.
  static void Withhold(const std::string& secret);
  // The same while the player types, for a text that is exactly this one, until the next call.
  static void WithholdTyped(std::string shown);

  // For what copies as much as a script likes: counts as work of the script that has asked for it,
  // if one has, and throws when that has done too much.
  static void CountCopy(size_t bytes);

 private:
  std::shared_ptr<script::Core> core_;
};

}  // namespace engine
