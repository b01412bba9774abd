#pragma once

#include "masterdata/tables/core/Row.h"
#include "masterdata/tables/core/RowDict.h"

namespace Master {

// An ability in a slot of an armament. What it does grows with its level.
class AbilityTemplate : public RowOf<AbilityTemplate> {
 public:
  struct Types {
    enum class Special : int32_t {
      NONE_TYPE = 0,
      ATTACK_UP = 1,
      ON_ATTACK = 2,
      ON_KILLED = 3,
      ATTACK_UP_ABS = 4,
      DEFENSE_UP = 11,
      GUARD = 12,
      PROTECT = 13,
      ON_DAMAGE = 14,
      DEFENSE_UP_ABS = 15,
    };
    enum class Param : int32_t {
      NONE_TARGET,
      FIRE,
      WATER,
      TREE,
      LIGHT,
      DARK,
      DEMON,
      GOD,
      DEMIHUMAN,
      DRAGON,
      SPIRIT,
      HEAL,
      BURST,
      CHARGE_SKILLL,
      SLEEP,
      CONFUSE,
      BLIND,
      BIND,
      POISON,
      ACID,
      SLOW,
      SLEEP_PARALYSIS,
      ALL,
    };
    friend EnumWords WordsOf(Special);
    friend EnumWords WordsOf(Param);

    // By its exact word; the value 0 for any other text.
    static Special GetSpecial(std::string_view name);
    static Param GetParam(std::string_view name);
  };

  COLUMN(1, int32_t, Id);
  COLUMN(2, std::string, Name);
  COLUMN(3, int32_t, Rarity);
  COLUMN(4, std::string, Type);
  COLUMN(7, float, BaseNum);
  COLUMN(8, float, MaxNum);
  COLUMN(9, int32_t, MaxLevel);
  COLUMN(10, std::string, Desc);
  COLUMN(11, std::string, Desc2);
  COLUMN(12, Types::Special, Special);
  COLUMN(13, Types::Param, Param);
  COLUMN(14, std::string, LogTextId);
  COLUMN(15, int32_t, Turn);
  COLUMN(16, std::string, Json);
  COLUMN(17, std::string, Kind);
  COLUMN(18, std::string, NameZhTw);
  COLUMN(19, std::string, DescZhTw);
  COLUMN(20, std::string, Desc2ZhTw);
  COLUMN(21, std::string, NameEn);
  COLUMN(22, std::string, DescEn);
  COLUMN(23, std::string, Desc2En);

  // What the ability amounts to at a level: from BaseNum at 0 to MaxNum at MaxLevel and above.
  float NumOfLevel(int32_t level) const;

  static RowDict<int32_t, AbilityTemplate> Dict;
};

}  // namespace Master
