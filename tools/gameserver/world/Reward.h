#pragma once

#include <string_view>

#include "masterdata/tables/meta/PresentCommand.h"

namespace gameserver {

// Something to be given, in the spelling of presents. A number of 0 in its lists counts as 1.
struct Reward {
  using Types = Master::PresentCommand::Types;

  int32_t Emerald = 0, Gold = 0, Scale = 0;
  Master::Rows<Types::StackItem> StackItems;
  Master::Rows<Types::Vorn> Cards;
  Master::Rows<Types::Armament> Arms;
  JSON_MEMBERS(Reward, Emerald, Gold, Scale, StackItems, Cards, Arms)

  // From the spelling of the tables.
  static Reward Of(const Master::PresentCommand& command);
  static Reward OfJson(const Json& command);
  static Reward OfText(std::string_view command);

  static Reward Emeralds(int32_t count);
  Reward& AddItem(int32_t id, int32_t count);  // nothing when one of them is 0
  Reward& AddCard(int32_t id);

  bool IsEmpty() const { return Cards.empty() && HasOnlyCards(); }
  bool HasOnlyCards() const;
};

}  // namespace gameserver
