/*
 * Decides which armaments a list shows, in what order and with what caption, from a sort key, a
 * set of filter bits and a direction. Read restores these settings from JSON, and Filter tests one
 * armament against the bits. Compare orders two armaments by the chosen key through
 * DifferenceInKey and falls back on a fixed chain of ties when that gives 0.
 */
#include "home/armaments/box/ArmamentSortOption.h"

#include "account/Armament.h"
#include "dungeon/core/characters/ElementType.h"
#include "engine/system/Log.h"
#include "foundation/json/JsonUtil.h"
#include "foundation/locale/pqLang.h"

namespace {

// Indexed by the number of ArmamentSortKey, so the order must follow that enum. The size is also
// the bound that Read checks a stored key against.
constexpr std::array<std::string_view, 8> sortKeyName = {"入手", "強化度", "レア",   "ステータス",
                                                         "属性", "保護",   "売却額", "スロット数"};

constexpr std::pair<std::string_view, ArmamentFilterKey> kElementFlags[] = {
    {"FIRE", ArmamentFilterKey::Fire}, {"WATER", ArmamentFilterKey::Water},
    {"TREE", ArmamentFilterKey::Tree}, {"LIGHT", ArmamentFilterKey::Light},
    {"DARK", ArmamentFilterKey::Dark}, {"NONE", ArmamentFilterKey::None}};

int64_t StrengthOf(const Armament& arm) { return int64_t(arm.Attack()) + arm.Defense(); }

int64_t ElementGap(const Armament& x, const Armament& y) {
  return ArmamentSortOption::propertyOrder(x.Property()) -
         ArmamentSortOption::propertyOrder(y.Property());
}

}  // namespace

ArmamentSortOption ArmamentSortOption::Read(std::string_view json) {
  try {
    const auto option = MarloxLib::Qs::JsonUtil::Deserialize<ArmamentSortOption>(json);
    // As size_t a negative key turns into a huge number, so this one comparison rejects both -1
    // and 8.
    if (option && size_t(option->SortKey) < sortKeyName.size()) return *option;
  } catch (const std::exception&) {
    engine::Log::Exception("the stored order of the armaments");
  }
  return {};
}

bool ArmamentSortOption::Filter(const Armament& arm) const {
  // The shift takes kind 0 to 64, kind 1 to 128 and kind 3 to 512, so the numbers of ArmKind must
  // run in the order of the filter bits.
  if (!Has(ArmamentFilterKey(int32_t(ArmamentFilterKey::Weapon) << int32_t(arm.ArmKind())))) {
    return false;
  }
  for (const auto& [element, flag] : kElementFlags) {
    if (element == arm.Property()) return Has(flag);
  }
  // An element that is not in the table is hidden, whichever bits are set.
  return false;
}

// A positive result places x after y while IsDesc is set. Ids 5 for x and 9 for y give 4, so the
// larger one comes first. Property subtracts the other way round, which puts the lower element
// number first.
int64_t ArmamentSortOption::DifferenceInKey(const Armament& x, const Armament& y) const {
  switch (SortKey) {
    case ArmamentSortKey::Id:
      return y.Id - x.Id;
    case ArmamentSortKey::Level:
      return int64_t(y.Level) - x.Level;
    case ArmamentSortKey::Rarity:
      return y.Rarity() - x.Rarity();
    case ArmamentSortKey::Status:
      return StrengthOf(y) - StrengthOf(x);
    case ArmamentSortKey::Property:
      return ElementGap(x, y);
    case ArmamentSortKey::Protect:
      return int(y.Protected) - int(x.Protected);
    case ArmamentSortKey::Gold:
      return compare({y.Gold() - x.Gold(), y.Rarity() - x.Rarity()});
    case ArmamentSortKey::SlotNum:
      return int64_t(y.SlotNum) - x.SlotNum;
  }
  return 0;
}

int ArmamentSortOption::Compare(const Armament& x, const Armament& y) const {
  int64_t difference = DifferenceInKey(x, y);
  if (difference == 0) {
    difference = compare(
        {ElementGap(x, y), y.Rarity() - x.Rarity(), int64_t(y.ArmId) - x.ArmId, y.Id - x.Id});
  }
  // Reduced to -1, 0 or 1 while still 64 bits wide, because narrowing a large difference to int
  // could change its sign. Without IsDesc the ties are reversed along with the key.
  const int sign = (difference > 0) - (difference < 0);
  return IsDesc ? sign : -sign;
}

std::string ArmamentSortOption::GetLabel(const Armament& arm) const {
  switch (SortKey) {
    case ArmamentSortKey::Status:
      return arm.IsEquipable() ? std::to_string(StrengthOf(arm)) : "-";
    case ArmamentSortKey::Gold:
      return std::to_string(arm.Gold()) + "G";
    case ArmamentSortKey::SlotNum:
      // The total is one more than SlotNum: one ability with a SlotNum of 2 reads "1/3".
      return std::to_string(arm.Abilities().size()) + "/" + std::to_string(arm.SlotNum + 1);
    default:
      if (arm.Level == 0) return {};
      return (arm.Level < arm.MaxLevel() ? "+" : "[FFFF00]+") + std::to_string(arm.Level);
  }
}

std::string ArmamentSortOption::SortKeyString(ArmamentSortKey key) {
  return pqLang::T(sortKeyName.at(size_t(key)));
}

int ArmamentSortOption::propertyOrder(std::string_view element) {
  const int number = int(RogueLib::ELEMENT::Element::GetType(element));
  return number == 0 ? RogueLib::ELEMENT::kElementCount : number;
}

int64_t ArmamentSortOption::compare(std::initializer_list<int64_t> differences) {
  for (const int64_t difference : differences) {
    if (difference != 0) return difference;
  }
  return 0;
}
