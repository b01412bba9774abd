#pragma once

// The chances of working on an armament, from the script by which the game's screens show them.

#include <memory>
#include <string>

#include "account/Armament.h"

namespace engine {
class LuaState;
}

namespace gameserver {

class ArmamentOdds {
 public:
  explicit ArmamentOdds(std::string script);
  ~ArmamentOdds();

  using Arm = std::shared_ptr<Armament>;
  Armament::PowerupInfo OfPowerup(const Arm& base, const Arm& material);
  std::vector<float> OfSlots(const Arm& base, const Armament::Vorns& vorns);
  Armament::AppendAbilityInfo OfAppending(const Arm& base, const Armament::Vorns& vorns);

 private:
  engine::LuaState& Lua();

  std::string script_;
  std::unique_ptr<engine::LuaState> lua_;  // made at first need
};

}  // namespace gameserver
