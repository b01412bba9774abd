#pragma once

#include <memory>

#include "masterdata/tables/meta/PresentCommand.h"

// A reward as an answer of the server grants it. What can be shown of one stands in the form that
// the tables have.
struct PresentCommand2 {
  int32_t Emerald = 0;
  int32_t Gold = 0;
  int32_t Scale = 0;
  Master::Rows<Master::PresentCommand::Types::StackItem> StackItems;
  Master::Rows<Master::PresentCommand::Types::Vorn> Cards;
  Master::Rows<Master::PresentCommand::Types::Armament> Armaments;
  JSON_MEMBERS(PresentCommand2, Emerald, Gold, Scale, StackItems, Cards, Armaments)

  std::shared_ptr<Master::PresentCommand> ToPresentCommand() const;

  static void Register();
};
