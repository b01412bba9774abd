#pragma once

#include "foundation/json/Members.h"
#include "masterdata/tables/core/Row.h"
#include "masterdata/tables/meta/PresentAction.h"

namespace Master {

class StackItemTemplate;

// A reward: what it grants, all at once. It stands in the columns of other tables, and as JSON in
// texts; read those as std::shared_ptr<PresentCommand> with JsonUtil. Code makes one like this:
//
//   PresentCommand::Builder reward;
//   reward.Change().Gold = 50;
//   ... reward.Build()->ToDescriptionString(false)
class PresentCommand : public RowOf<PresentCommand> {
 public:
  struct Types {
    class StackItem : public RowOf<StackItem> {
     public:
      COLUMN(1, int32_t, Id);
      COLUMN(2, int32_t, Num);
      JSON_MEMBERS(StackItem, Id, Num)

      // Both throw for an item that there is not.
      const std::shared_ptr<StackItemTemplate>& Template() const;
      std::string Name() const;  // in the player's language
    };

    class Vorn : public RowOf<Vorn> {
     public:
      COLUMN(1, int32_t, CardId);
      COLUMN(2, int32_t, Level);
      COLUMN(3, int32_t, Num);
      JSON_MEMBERS(Vorn, CardId, Level, Num)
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
      JSON_MEMBERS(Armament, ArmId, Level, FixedHp, FixedAttack, FixedDefense, SoulId0, SoulLevel0,
                   SlotNum, Num)
    };
  };

  COLUMN(1, int32_t, Emerald);
  COLUMN(2, int32_t, Gold);
  COLUMN(3, int32_t, Scale);
  COLUMN(4, Rows<Types::StackItem>, StackItemsList);
  COLUMN(5, Rows<Types::Vorn>, CardsList);
  COLUMN(6, Rows<Types::Armament>, ArmsList);
  JSON_MEMBERS(PresentCommand, Emerald, Gold, Scale, StackItemsList, CardsList, ArmsList)
  void OnDeserialized();  // from JSON

  // All that it grants, in the player's language: one thing a line, or with commas between them.
  // Things that the tables do not know are left out; empty when nothing is left.
  std::string ToDescriptionString(bool newline) const;

  // The picture and the text of the first thing in it that can be shown; none when there is
  // nothing.
  std::optional<PresentAction::DisplayInfo> GetDisplayInfo() const;

  // None for an item that the tables do not know, with a line in the log.
  static std::shared_ptr<StackItemTemplate> FindStackItem(int32_t id);
};

}  // namespace Master
