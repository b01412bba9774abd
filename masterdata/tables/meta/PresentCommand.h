#pragma once

#include "masterdata/tables/core/Row.h"

namespace Master {

// A reward: what it grants, all at once.
class PresentCommand : public RowOf<PresentCommand> {
 public:
  struct Types {
    class StackItem : public RowOf<StackItem> {
     public:
      COLUMN(1, int32_t, Id);
      COLUMN(2, int32_t, Num);
    };

    class Vorn : public RowOf<Vorn> {
     public:
      COLUMN(1, int32_t, CardId);
      COLUMN(2, int32_t, Level);
      COLUMN(3, int32_t, Num);
    };

    class Armament : public RowOf<Armament> {
     public:
      COLUMN(1, int32_t, ArmId);
      COLUMN(2, int32_t, Level);
      COLUMN(3, int32_t, FixedHp);
      COLUMN(4, int32_t, FixedAttack);
      COLUMN(5, int32_t, FixedDefense);
      COLUMN(6, int32_t, SoulId0);
      COLUMN(7, int32_t, SoulLevel0);
      COLUMN(8, int32_t, SlotNum);
      COLUMN(9, int32_t, Num);
    };
  };

  COLUMN(1, int32_t, Emerald);
  COLUMN(2, int32_t, Gold);
  COLUMN(3, int32_t, Scale);
  COLUMN(4, Rows<Types::StackItem>, StackItemsList);
  COLUMN(5, Rows<Types::Vorn>, CardsList);
  COLUMN(6, Rows<Types::Armament>, ArmsList);
};

}  // namespace Master
