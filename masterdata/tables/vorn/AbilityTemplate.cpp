/*
 * Translates the words for an ability's Special and Param into enum values, and works out its
 * strength at a level. The two WordsOf lists pair words with numbers; GetSpecial and GetParam give
 * the value for a word.
 */
#include "masterdata/tables/vorn/AbilityTemplate.h"

#include <algorithm>

#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<AbilityTemplate>;

RowDict<int32_t, AbilityTemplate> AbilityTemplate::Dict;

// The numbers jump from 4 to 11 and must agree with the enum in the header.
EnumWords WordsOf(AbilityTemplate::Types::Special) {
  static const std::vector<EnumWord> words = {
      {"NONE_TYPE", 0},     {"ATTACK_UP", 1},       {"ON_ATTACK", 2}, {"ON_KILLED", 3},
      {"ATTACK_UP_ABS", 4}, {"DEFENSE_UP", 11},     {"GUARD", 12},    {"PROTECT", 13},
      {"ON_DAMAGE", 14},    {"DEFENSE_UP_ABS", 15},
  };
  return words;
}

EnumWords WordsOf(AbilityTemplate::Types::Param) {
  // Words must match exactly, so after a change of spelling here the old word would read as
  // NONE_TARGET.
  static const std::vector<EnumWord> words = {
      {"NONE_TARGET", 0}, {"FIRE", 1},
      {"WATER", 2},       {"TREE", 3},
      {"LIGHT", 4},       {"DARK", 5},
      {"DEMON", 6},       {"GOD", 7},
      {"DEMIHUMAN", 8},   {"DRAGON", 9},
      {"SPIRIT", 10},     {"HEAL", 11},
      {"BURST", 12},      {"CHARGE_SKILLL", 13},
      {"SLEEP", 14},      {"CONFUSE", 15},
      {"BLIND", 16},      {"BIND", 17},
      {"POISON", 18},     {"ACID", 19},
      {"SLOW", 20},       {"SLEEP_PARALYSIS", 21},
      {"ALL", 22},
  };
  return words;
}

AbilityTemplate::Types::Special AbilityTemplate::Types::GetSpecial(std::string_view name) {
  return EnumOf<Special>(name);
}

AbilityTemplate::Types::Param AbilityTemplate::Types::GetParam(std::string_view name) {
  return EnumOf<Param>(name);
}

float AbilityTemplate::NumOfLevel(int32_t level) const {
  // With MaxLevel 0, this also catches level 0 before it would be divided by zero.
  if (level >= MaxLevel) return MaxNum;
  const float part = static_cast<float>(level) / static_cast<float>(MaxLevel);
  // A straight line between the two ends: BaseNum 10, MaxNum 30 and MaxLevel 5 give 18 at level 2.
  // With a positive MaxLevel, the clamp makes negative levels give BaseNum.
  return BaseNum + (MaxNum - BaseNum) * std::clamp(part, 0.0f, 1.0f);
}

}  // namespace Master
