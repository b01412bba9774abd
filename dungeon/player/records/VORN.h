#pragma once

#include <memory>
#include <string>

class MonsterVorn;
namespace Master {
class PassiveSkill;
}

namespace RogueLib::PLAYER {

// One of the three places for a vorn that the player takes into a dungeon.
struct VORN {
  std::shared_ptr<MonsterVorn> vorn;  // none in an empty slot
  int burstCost = 0;
  int burstPoint = 0;
  int skillCooldown = 0;  // hits that must land before the active skill is ready
  bool bursted = false;

  void Reset();                                  // a blank vorn, and all numbers 0
  void SetVorn(std::shared_ptr<MonsterVorn> f);  // starts the cooldown of its skill

  int baseBurstCost() const;
  bool skillReady() const;
  bool NeedsArrow() const;  // for its skill, as it is now

  // The vorn's own passive skill, none without one. Its parameter and power are those of the burst
  // while the slot is bursted; empty and 0 without a skill.
  Master::PassiveSkill* Passive() const;
  const std::string& PassiveType() const;
  const std::string& PassiveParam() const;
  int PassivePow() const;

  static void Register();
};

}  // namespace RogueLib::PLAYER
