/*
 * Holds the table of armaments and turns an element's name into its number through the word list
 * that EnumOf looks up.
 */
#include "masterdata/tables/vorn/ArmamentTemplate.h"

#include "foundation/text/Text.h"
#include "masterdata/tables/core/DefineRow.h"

namespace Master {

template class RowOf<ArmamentTemplate>;

RowDict<int32_t, ArmamentTemplate> ArmamentTemplate::Dict;

EnumWords WordsOf(ArmamentTemplate::PropertyEnum) {
  using Property = ArmamentTemplate::PropertyEnum;
  static const std::vector<EnumWord> words = {
      {"NONE", int32_t(Property::NONE)},   {"FIRE", int32_t(Property::FIRE)},
      {"WATER", int32_t(Property::WATER)}, {"TREE", int32_t(Property::TREE)},
      {"LIGHT", int32_t(Property::LIGHT)}, {"DARK", int32_t(Property::DARK)},
  };
  return words;
}

int32_t ArmamentTemplate::GetProperty(std::string_view name) {
  // " FIRE " is trimmed to "FIRE" and gives 1, its place in PropertyEnum.
  return int32_t(EnumOf<PropertyEnum>(Trim(name)));
}

}  // namespace Master
