/*
 * Runs the armament script in a Lua state and lets its functions work out the odds. Each query
 * makes a result object, passes it to a function of the script along with the armament and its
 * materials, and returns a copy of what the function left in it. The first query makes the state,
 * and later ones use it again.
 */
#include "tools/gameserver/rules/ArmamentOdds.h"

#include "account/MonsterVorn.h"
#include "engine/object/Convert.h"
#include "engine/script/LuaState.h"

namespace gameserver {
namespace {

// The script asks the game's account what is worn. The server has seen to that before it calls.
constexpr std::string_view kNothingIsWorn =
    "UserData = {Instance = {UserArms = {IsEquip = function() return false end}}}";

}  // namespace

ArmamentOdds::ArmamentOdds(std::string script) : script_(std::move(script)) {}
ArmamentOdds::~ArmamentOdds() = default;

engine::LuaState& ArmamentOdds::Lua() {
  if (!lua_) {
    auto lua = std::make_unique<engine::LuaState>();
    lua->Run(kNothingIsWorn, "server");
    // UserData has to exist before any code of the script runs, so this comes second. lua_ is set
    // only after both, so a throw leaves it empty and the next query starts afresh.
    lua->Run(script_, "armament.lua");
    lua_ = std::move(lua);
  }
  return *lua_;
}

Armament::PowerupInfo ArmamentOdds::OfPowerup(const Arm& base, const Arm& material) {
  const auto info = std::make_shared<Armament::PowerupInfo>();
  engine::LuaState::Call(Lua().Find("ArmamentGetPowerupInfo"), base, material, info);
  return *info;
}

std::vector<float> ArmamentOdds::OfSlots(const Arm& base, const Armament::Vorns& vorns) {
  // One zero for each slot, empty ones included, so the list has its full length before the script
  // sees it.
  const auto chances = std::make_shared<std::vector<float>>(base->AbilitiesWithEmpty().size());
  engine::LuaState::Call(Lua().Find("ArmamentGetMergeAbilityInfo"), base, vorns, chances);
  return *chances;
}

Armament::AppendAbilityInfo ArmamentOdds::OfAppending(const Arm& base,
                                                      const Armament::Vorns& vorns) {
  const auto info = std::make_shared<Armament::AppendAbilityInfo>();
  info->Probabilities.resize(vorns.size());
  engine::LuaState::Call(Lua().Find("ArmamentGetAppendAbilityInfo"), base, vorns, info);
  return *info;
}

}  // namespace gameserver
