#pragma once

#include <string>

#include "dungeon/core/characters/ElementType.h"

namespace RogueLib {

// One hit: made by the damage formulas, changed by whatever stands between attacker and target,
// read by the target and by the scene that shows it.
struct DamageInfo {
  float BaseNum = 0;    // before the element's factor
  float Amplifier = 0;  // the element's factor
  ELEMENT::TYPE Element = ELEMENT::TYPE::NONE;
  bool IsAmplifiedByElement = false;
  bool IsAmplifiedByAttribute = false;  // party battles
  bool InstantDeathFlag = false;
  std::string exParam;
  bool IsOverKill = false;
  bool IsDirect = false;
  bool IsNoMotion = false;
  int OverKillCombo = 0;
  bool IsOnGurad = false;

  DamageInfo() = default;  // no damage
  explicit DamageInfo(float baseNum, float amplifier = 1.0f,
                      ELEMENT::TYPE element = ELEMENT::TYPE::NONE, bool instantDeathFlag = true,
                      bool isAmplifiedByElement = false, bool isAmplifiedByAttribute = false,
                      std::string exParam = {}, bool isOverKill = false, bool isDirect = false,
                      int overKillCombo = 0, bool isOnGurad = false);

  // The hit points it costs: the product of both numbers, at most the setting "SoloDuel.MaxDamage".
  int Num() const;

  std::string ToString() const;
};

}  // namespace RogueLib
