#pragma once

#include <string>

#include "dungeon/specials/Special.h"

namespace RogueLib {

// The kind "lua", and that of every unknown id: the script function "Specials.NAME" gets the
// special and its target, or the argument of an event. NAME is "lua_type", or else the id.
class Lua final : public Special {
 public:
  explicit Lua(std::string type = {}) : LuaType(std::move(type)) {}

  std::string LuaType;

  void EffectToCharacter(CharacterData& target) override;
  Json OnEvent(const Json& arg) override;

 private:
  std::string Function() const { return "Specials." + Text("lua_type", LuaType); }
};

}  // namespace RogueLib
