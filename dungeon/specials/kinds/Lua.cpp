/*
 * Runs the script function that Function() names, for an effect as for an event; without a script
 * host an effect does nothing and an event answers empty Json.
 */
#include "dungeon/specials/kinds/Lua.h"

#include "dungeon/core/characters/CharacterData.h"
#include "foundation/json/JsonValue.h"
#include "scripting/host/ScriptMachine.h"

namespace RogueLib {

void Lua::EffectToCharacter(CharacterData& target) {
  if (const auto host = ScriptMachine::Instance()) host->Execute(Function(), {this, &target});
}

Json Lua::OnEvent(const Json& arg) {
  const auto host = ScriptMachine::Instance();
  return host ? host->Execute(Function(), {this, arg}).To<Json>() : Json();
}

}  // namespace RogueLib
