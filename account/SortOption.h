#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>

class Armament;
class MonsterVorn;

enum class SortKey : int32_t {
  ID = 0,
  RANK = 1,
  LEVEL = 2,
  PROTECT = 3,
  ATTACK = 4,
  DEFENSE = 5,
  GOLD = 6,
  COST = 7,
  PROPERTY = 8,
  HP = 9,
  PLUS = 10,
  LIMIT_BREAK = 11,
  ABILITY_UP = 12
};

// Elements, then categories. A vorn is shown when both its element and its category are on.
enum class FilterKey : int32_t {
  Empty = 0,
  Fire = 1,
  Water = 2,
  Tree = 4,
  Light = 8,
  Dark = 16,
  None = 32,
  Gold = 64,
  Exp = 128,
  Merge = 256,
  Other = 512,
  All = 1023
};

// Which vorns a list shows, and in which order. Screens share the account's option and change it in
// place.
class SortOption {
 public:
  ::SortKey SortKey = ::SortKey::ID;
  ::FilterKey FilterKey = ::FilterKey::All;
  bool IsDesc = true;  // the largest first

  static inline std::shared_ptr<Armament> target_arm;  // whose abilities ABILITY_UP looks at

  // As the preferences keep it: {"SortKey":0,"FilterKey":1023,"IsDesc":true}. What a text lacks
  // stays at its default, and so does all of it when it is damaged.
  static std::shared_ptr<SortOption> FromText(std::string_view text);
  std::string ToText() const;
  std::shared_ptr<SortOption> Clone() const { return std::make_shared<SortOption>(*this); }

  bool Filter(const MonsterVorn& vorn) const;                         // true when it is hidden
  int32_t Compare(const MonsterVorn& a, const MonsterVorn& b) const;  // below 0: `a` comes first

  static std::string SortKeyString(::SortKey key);  // its caption, in the player's language
  // The place of an element: 1 for fire to 5 for dark, and 6 for all others.
  static int32_t propertyOrder(std::string_view property);
  static int64_t compare(std::span<const int64_t> keys);  // the first that is not 0
  static int32_t getAbilityUp(const MonsterVorn& vorn);   // 1 when it raises one of the target's

  static void Register();
};
