#pragma once

#include "foundation/DateTime.h"
#include "masterdata/tables/core/Row.h"
#include "masterdata/tables/core/RowDict.h"

enum class Species : int32_t {
  None = 0,
  Demon = 1,
  God = 2,
  Dragon = 3,
  Spirit = 4,
  Demihuman = 5
};

namespace Master {

class PvpAttribute;

// One kind of vorn: what a card can be and what it carries.
class VornTemplate : public RowOf<VornTemplate> {
 public:
  struct Types {
    class StackItemBonusEntry : public RowOf<StackItemBonusEntry> {
     public:
      COLUMN(1, std::string, Key);
      COLUMN(2, float, Value);
    };

    class DropStackItemBonusEntry : public RowOf<DropStackItemBonusEntry> {
     public:
      COLUMN(1, std::string, Key);
      COLUMN(2, float, Value);
    };

    class StackItemBonus : public RowOf<StackItemBonus> {
     public:
      COLUMN(1, int32_t, Dummy);
    };
  };

  COLUMN(1, int32_t, Id);
  COLUMN(2, std::string, Name);
  COLUMN(3, int32_t, Rarity);
  COLUMN(4, int32_t, GrowthType);
  COLUMN(5, int32_t, EnemyNo);
  COLUMN(6, std::string, Property);
  COLUMN(7, int32_t, BraveGuage);
  COLUMN(8, int32_t, BaseHp);
  COLUMN(9, int32_t, BaseAttack);
  COLUMN(10, int32_t, BaseDefense);
  COLUMN(11, int32_t, MaxLevel);
  COLUMN(12, int32_t, MaxHp);
  COLUMN(13, int32_t, MaxAttack);
  COLUMN(14, int32_t, MaxDefense);
  COLUMN(15, int32_t, BurstHpRate);
  COLUMN(16, int32_t, SkillId);
  COLUMN(17, int32_t, PskillId);
  COLUMN(18, int32_t, PvpSkillId);
  COLUMN(19, int32_t, PvpSoulId);
  COLUMN(20, int32_t, Gold);
  COLUMN(21, int32_t, PlusExp);
  COLUMN(22, std::string, Serif);
  COLUMN(23, int32_t, Cost);
  COLUMN(24, int32_t, BurstCost);
  COLUMN(25, bool, Unuse);
  COLUMN(26, std::vector<std::string>, LimitBreakTypeList);
  COLUMN(27, int32_t, LimitBreakItem);
  COLUMN(28, int32_t, DefaultPlusHp);
  COLUMN(29, int32_t, DefaultPlusAttack);
  COLUMN(30, int32_t, DefaultPlusDefense);
  COLUMN(31, std::string, SpecialText);
  COLUMN(32, int32_t, PlusSkillExp);
  COLUMN(33, int32_t, PlusSkillRarity);
  COLUMN(34, bool, NoPlusSkillPropertyBonus);
  COLUMN(35, std::vector<std::string>, AttributeList);
  COLUMN(36, Rows<Types::StackItemBonusEntry>, StackItemBonusList);
  COLUMN(37, Rows<Types::DropStackItemBonusEntry>, DropStackItemBonusList);
  COLUMN(38, std::string, OpenAt);
  COLUMN(39, std::string, SpecialLabel);
  COLUMN(40, int32_t, PlusLuck);
  COLUMN(41, int32_t, WeaponAbilityId);
  COLUMN(42, int32_t, ShieldAbilityId);
  COLUMN(43, int32_t, Point);
  COLUMN(44, std::string, PvpAttribute0);
  COLUMN(45, std::string, PvpAttribute1);
  COLUMN(46, std::string, PvpAttribute2);
  COLUMN(47, std::string, PvpAttribute3);
  COLUMN(48, std::string, PvpAttribute4);
  COLUMN(49, std::vector<std::string>, AutoTypeList);
  COLUMN(50, std::string, NameZhTw);
  COLUMN(51, std::string, SerifZhTw);
  COLUMN(52, std::string, SpecialTextZhTw);
  COLUMN(53, std::string, NameEn);
  COLUMN(54, std::string, SerifEn);
  COLUMN(55, std::string, SpecialTextEn);

  // Set when all tables are loaded. The last word of AttributeList that names a species is the one.
  ::Species Species = ::Species::None;
  Rows<PvpAttribute> PvpAttributes;  // named by PvpAttribute0 to 4, without the empty ones
  void OnDeserialized();             // throws when an attribute has no row

  static ::Species ParseSpecies(std::string_view word);  // a whole word, in any case

  const std::string& RarityString() const;  // "SR+"; throws for a rarity that there is not
  // On the device's clock. The earliest date when the column is empty; throws when it is no date.
  DateTime OpenAtDate() const;
  bool IsOpen(DateTime now) const;  // never when that is no date

  static RowDict<int32_t, VornTemplate> Dict;
};

}  // namespace Master
