/*
 * Orders and filters MonsterVorn by a key, a set of flags and a direction, which ToText and
 * FromText carry to and from a stored preference. Compare has WeightsOf turn each of the two into
 * up to four numbers, subtracts them, and lets the first difference that is not zero decide.
 * Filter asks for a fitting element as well as a fitting category. The key ABILITY_UP also depends
 * on target_arm, which all options share and which must be set before sorting.
 */
#include "account/SortOption.h"

#include <algorithm>
#include <array>

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "engine/object/Registry.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/json/JsonReader.h"
#include "foundation/locale/pqLang.h"

using MarloxLib::Qs::JsonExtension;

namespace {

// What the keys look at, the weightiest first.
using Weights = std::array<int64_t, 4>;

// Each known key ends in the Id, so two different records do not tie and the order does not vary
// between sorts. Places left out are 0 on both sides and decide nothing.
Weights WeightsOf(const MonsterVorn& vorn, SortKey key) {
  // Equal values are parted by rarity, then by card, which keeps copies of one card together.
  const auto thenRarity = [&](int64_t value) -> Weights {
    return {value, vorn.Rarity(), vorn.CardId, vorn.Id};
  };
  const auto thenLevel = [&](int64_t value) -> Weights {
    return {value, vorn.Level, vorn.CardId, vorn.Id};
  };
  switch (key) {
    case SortKey::ID:
      return {vorn.Id};
    case SortKey::RANK:
      return {vorn.Rarity(), vorn.CardId, vorn.Id};
    case SortKey::LEVEL:
      return thenRarity(vorn.Level);
    case SortKey::PROTECT:
      // The flag counts as 1 or 0, so the protected ones stand together at one end.
      return thenRarity(vorn.Protected);
    case SortKey::ATTACK:
      return thenRarity(vorn.Attack);
    case SortKey::DEFENSE:
      return thenRarity(vorn.Defense);
    case SortKey::GOLD:
      return thenRarity(vorn.Gold());
    case SortKey::COST:
      return thenRarity(vorn.Cost());
    case SortKey::HP:
      return thenRarity(vorn.Hp);
    case SortKey::PROPERTY:  // fire first where all others have their largest
      return thenLevel(-SortOption::propertyOrder(vorn.Property()));
    case SortKey::PLUS:
      return thenLevel(vorn.PlusTotal());
    case SortKey::LIMIT_BREAK:
      return thenLevel(vorn.LimitBreakCount);
    case SortKey::ABILITY_UP:
      return thenLevel(SortOption::getAbilityUp(vorn));
  }
  // Reached by a number that is no key, which a stored preference may hold. All weights are 0, and
  // all records compare as equal.
  return {};
}

// The captions, by key.
constexpr const char* sortKeyName[] = {"入手",     "レア",     "レベル", "保護", "攻撃力",
                                       "防御力",   "売却額",   "コスト", "属性", "ＨＰ",
                                       "プラス値", "限界突破", "確率↑"};

}  // namespace

std::shared_ptr<SortOption> SortOption::FromText(std::string_view text) {
  auto option = std::make_shared<SortOption>();
  const Json json = ReadJsonObject(text);
  try {
    // Filled apart and copied only when all three are read. If the second throws, the result has
    // the defaults and not a mix. A missing key keeps its default.
    SortOption stored;
    stored.SortKey = JsonExtension::GetOrDefault(json, "SortKey", stored.SortKey);
    stored.FilterKey = JsonExtension::GetOrDefault(json, "FilterKey", stored.FilterKey);
    stored.IsDesc = JsonExtension::GetOrDefault(json, "IsDesc", stored.IsDesc);
    *option = stored;
  } catch (const JsonError&) {
    // Only a damaged preference has no numbers there.
  }
  return option;
}

std::string SortOption::ToText() const {
  // The enumerators are stored as numbers, so giving them other values would change what saved
  // preferences mean.
  return Json{{"SortKey", int32_t(SortKey)}, {"FilterKey", int32_t(FilterKey)}, {"IsDesc", IsDesc}}
      .dump();
}

bool SortOption::Filter(const MonsterVorn& vorn) const {
  // The leading `::` is needed because inside the class the member FilterKey hides the enumeration
  // of that name.
  const auto isOn = [this](::FilterKey flag) { return (int32_t(FilterKey) & int32_t(flag)) != 0; };

  constexpr std::pair<::FilterKey, const char*> kElements[] = {
      {::FilterKey::None, "NONE"}, {::FilterKey::Fire, "FIRE"},   {::FilterKey::Water, "WATER"},
      {::FilterKey::Tree, "TREE"}, {::FilterKey::Light, "LIGHT"}, {::FilterKey::Dark, "DARK"}};
  // An element outside this table matches no flag, so such a record is filtered out under any
  // setting.
  const bool hasElement = std::ranges::any_of(kElements, [&](const auto& element) {
    return isOn(element.first) && vorn.Property() == element.second;
  });

  constexpr std::pair<::FilterKey, const char*> kCategories[] = {
      {::FilterKey::Exp, "exp"}, {::FilterKey::Gold, "gold"}, {::FilterKey::Merge, "merge"}};
  bool isOther = true;
  bool hasCategory = false;
  for (const auto& [flag, word] : kCategories) {
    // A record may bear several of the words, and one whose flag is on is enough: with "exp" and
    // "gold" it passes when only Gold is set.
    if (std::ranges::find(vorn.Attribute(), word) == vorn.Attribute().end()) continue;
    isOther = false;
    hasCategory = hasCategory || isOn(flag);
  }
  // Other counts only for records with none of the three words. It does not let through an "exp"
  // whose own flag is off.
  if (isOther) hasCategory = isOn(::FilterKey::Other);

  // True means leave it out. With Fire and Gold set, a FIRE record with "gold" gives false and
  // stays. Flags for elements alone hide everything, because no category fits.
  return !(hasElement && hasCategory);
}

int32_t SortOption::Compare(const MonsterVorn& a, const MonsterVorn& b) const {
  // Holds b minus a. By LEVEL with a at 10 and b at 30 the difference is 20: descending gives 1
  // and puts b first, ascending gives -1.
  Weights differences = WeightsOf(b, SortKey);
  const Weights own = WeightsOf(a, SortKey);
  for (size_t i = 0; i < own.size(); ++i) differences[i] -= own[i];
  const int64_t difference = compare(differences);
  // Only the sign is kept, since a 64-bit difference may not fit the result. The direction then
  // turns the tie-breakers round too.
  const int32_t sign = (difference > 0) - (difference < 0);
  return IsDesc ? sign : -sign;
}

std::string SortOption::SortKeyString(::SortKey key) {
  // The captions are found by position, so a new key needs its caption at the same place in the
  // list. Numbers beyond the list give empty text.
  const auto index = size_t(key);
  return index < std::size(sortKeyName) ? pqLang::T(sortKeyName[index]) : std::string();
}

int32_t SortOption::propertyOrder(std::string_view property) {
  const int32_t element = Master::ArmamentTemplate::GetProperty(property);
  // 0 becomes 6, so that this case sorts behind the smaller numbers instead of before them.
  return element == 0 ? 6 : element;
}

int64_t SortOption::compare(std::span<const int64_t> keys) {
  // Works for a list of any length; an empty one, or one of zeros, counts as equal.
  const auto found = std::ranges::find_if(keys, [](int64_t key) { return key != 0; });
  return found == keys.end() ? 0 : *found;
}

int32_t SortOption::getAbilityUp(const MonsterVorn& vorn) {
  // Gives 1 or 0. While no target_arm is set it is 0 for all, and the level decides the order.
  return target_arm && target_arm->LearnsFrom(vorn);
}

// Takes a vector, which turns into the span that `compare` expects, and is registered below under
// that name.
static int64_t CompareKeys(const std::vector<int64_t>& keys) { return SortOption::compare(keys); }

void SortOption::Register() {
  engine::Registry::Enumeration<::SortKey>("SortKey")
      .Entry("ID", ::SortKey::ID)
      .Entry("RANK", ::SortKey::RANK)
      .Entry("LEVEL", ::SortKey::LEVEL)
      .Entry("PROTECT", ::SortKey::PROTECT)
      .Entry("ATTACK", ::SortKey::ATTACK)
      .Entry("DEFENSE", ::SortKey::DEFENSE)
      .Entry("GOLD", ::SortKey::GOLD)
      .Entry("COST", ::SortKey::COST)
      .Entry("PROPERTY", ::SortKey::PROPERTY)
      .Entry("HP", ::SortKey::HP)
      .Entry("PLUS", ::SortKey::PLUS)
      .Entry("LIMIT_BREAK", ::SortKey::LIMIT_BREAK)
      .Entry("ABILITY_UP", ::SortKey::ABILITY_UP);
  engine::Registry::Enumeration<::FilterKey>("FilterKey")
      .Entry("Empty", ::FilterKey::Empty)
      .Entry("Fire", ::FilterKey::Fire)
      .Entry("Water", ::FilterKey::Water)
      .Entry("Tree", ::FilterKey::Tree)
      .Entry("Light", ::FilterKey::Light)
      .Entry("Dark", ::FilterKey::Dark)
      .Entry("None", ::FilterKey::None)
      .Entry("Gold", ::FilterKey::Gold)
      .Entry("Exp", ::FilterKey::Exp)
      .Entry("Merge", ::FilterKey::Merge)
      .Entry("Other", ::FilterKey::Other)
      .Entry("All", ::FilterKey::All);
  // target_arm is registered beside the fields but is not part of one option: setting it changes
  // the ABILITY_UP order of them all. ToText does not store it.
  engine::Registry::Class<SortOption>("SortOption")
      .ForScripts()
      .Fields<&SortOption::SortKey, &SortOption::FilterKey, &SortOption::IsDesc, &target_arm>()
      .Operations<&SortOption::Filter, &SortOption::Compare, &SortOption::Clone,
                  &SortOption::SortKeyString, &SortOption::propertyOrder>()
      .Operation<&CompareKeys>("compare")
      .Operations<&SortOption::getAbilityUp>();
}
