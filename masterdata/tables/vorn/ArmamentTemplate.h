#pragma once

#include "masterdata/tables/core/Row.h"
#include "masterdata/tables/core/RowDict.h"

namespace Master {

// One kind of armament.
class ArmamentTemplate : public RowOf<ArmamentTemplate> {
 public:
  COLUMN(1, int32_t, Id);
  COLUMN(2, std::string, Name);
  COLUMN(3, int32_t, Rarity);
  COLUMN(4, std::string, Kind);
  COLUMN(5, std::string, Property);
  COLUMN(6, int32_t, MaxLevel);
  COLUMN(7, int32_t, BaseHp);
  COLUMN(8, int32_t, BaseAttack);
  COLUMN(9, int32_t, BaseDefense);
  COLUMN(10, std::string, SoulPattern);
  COLUMN(11, int32_t, OpenSlotRate);
  COLUMN(12, int32_t, Point);
  COLUMN(13, int32_t, Gold);
  COLUMN(14, int32_t, StatusDistribute);
  COLUMN(15, int32_t, ImageId);
  COLUMN(16, std::string, HitEffect);
  COLUMN(17, std::string, NameZhTw);
  COLUMN(18, std::string, NameEn);

  enum class PropertyEnum : int32_t { NONE, FIRE, WATER, TREE, LIGHT, DARK };
  // The number of an element by its exact name, blanks around it aside; 0 for any other text.
  friend EnumWords WordsOf(PropertyEnum);
  static int32_t GetProperty(std::string_view name);

  static RowDict<int32_t, ArmamentTemplate> Dict;
};

}  // namespace Master
