/*
 * Builds the record of one hit and turns its two numbers into hit points. Num works them out anew
 * at each call, so whatever changed BaseNum or Amplifier before that call is counted.
 */
#include "dungeon/core/damage/DamageInfo.h"

#include <utility>

#include "dungeon/core/damage/Calculation.h"
#include "foundation/Configure.h"
#include "foundation/text/Text.h"

namespace RogueLib {

DamageInfo::DamageInfo(float baseNum, float amplifier, ELEMENT::TYPE element, bool instantDeathFlag,
                       bool isAmplifiedByElement, bool isAmplifiedByAttribute, std::string extra,
                       bool isOverKill, bool isDirect, int overKillCombo, bool isOnGurad)
    : BaseNum(baseNum),
      Amplifier(amplifier),
      Element(element),
      IsAmplifiedByElement(isAmplifiedByElement),
      IsAmplifiedByAttribute(isAmplifiedByAttribute),
      InstantDeathFlag(instantDeathFlag),
      exParam(std::move(extra)),
      IsOverKill(isOverKill),
      IsDirect(isDirect),
      OverKillCombo(overKillCombo),
      IsOnGurad(isOnGurad) {}

// Halves go to the even number: 25 * 0.5 = 12.5 costs 12. A setting of 0 or less means no limit,
// and the limit isn't tied to the kind of battle.
int DamageInfo::Num() const {
  const int damage = Calculation::RoundHalfEven(BaseNum * Amplifier);
  const int most = Configure::GetInt("SoloDuel.MaxDamage");
  return most > 0 && damage > most ? most : damage;
}

std::string DamageInfo::ToString() const {
  return "DamageInfo Element:" + std::string(ELEMENT::Element::GetName(Element)) +
         " BaseNum:" + FloatText(BaseNum) + " Amplifier:" + FloatText(Amplifier) +
         " IsAmplifiedByAttribute:" + (IsAmplifiedByAttribute ? "True" : "False") +
         " -> Num:" + std::to_string(Num());
}

}  // namespace RogueLib
