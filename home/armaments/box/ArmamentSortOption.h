#pragma once

#include <array>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>

#include "foundation/json/Members.h"

class Armament;

enum class ArmamentSortKey : int32_t {
  Id,
  Level,
  Rarity,
  Status,
  Property,
  Protect,
  Gold,
  SlotNum
};

// Bits: six for the elements, four for the kinds.
enum class ArmamentFilterKey : int32_t {
  Empty = 0,
  Fire = 1,
  Water = 2,
  Tree = 4,
  Light = 8,
  Dark = 16,
  None = 32,
  Weapon = 64,
  Shield = 128,
  Material = 256,
  Stone = 512,
  All = 1023
};

// Which armaments a list shows, and in which order.
class ArmamentSortOption {
 public:
  // As buttons are named: by key, and by bit.
  static constexpr std::array<std::string_view, 8> kSortKeyNames = {
      "Id", "Level", "Rarity", "Status", "Property", "Protect", "Gold", "SlotNum"};
  static constexpr std::array<std::string_view, 10> kFilterKeyNames = {
      "Fire", "Water", "Tree", "Light", "Dark", "None", "Weapon", "Shield", "Material", "Stone"};

  ArmamentSortKey SortKey = ArmamentSortKey::Id;
  ArmamentFilterKey FilterKey = ArmamentFilterKey::All;
  bool IsDesc = true;
  JSON_MEMBERS(ArmamentSortOption, SortKey, FilterKey, IsDesc)

  // The default for an empty text and an unknown key; also, with a line in the log, for no JSON.
  static ArmamentSortOption Read(std::string_view json);

  bool Has(ArmamentFilterKey flag) const { return (int32_t(FilterKey) & int32_t(flag)) != 0; }
  bool Filter(const Armament& arm) const;  // both its element and its kind are let through
  int Compare(const Armament& x, const Armament& y) const;  // -1 when x comes first
  std::string GetLabel(const Armament& arm) const;          // for below its icon

  static std::string SortKeyString(ArmamentSortKey key);
  static int propertyOrder(std::string_view element);  // fire is 1; no element comes last
  static int64_t compare(std::initializer_list<int64_t> differences);  // the first that is not 0

 private:
  int64_t DifferenceInKey(const Armament& x, const Armament& y) const;
};
