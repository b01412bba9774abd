/*
 * Copies a granted reward field by field into a new table row, and offers the conversion to the
 * registry as an operation.
 */
#include "account/PresentCommand2.h"

#include "foundation/json/RegisterRecord.h"

std::shared_ptr<Master::PresentCommand> PresentCommand2::ToPresentCommand() const {
  auto command = std::make_shared<Master::PresentCommand>();
  command->Emerald = Emerald;
  command->Gold = Gold;
  command->Scale = Scale;
  command->StackItemsList = StackItems;
  command->CardsList = Cards;
  command->ArmsList = Armaments;
  // Comes last, because it needs the fields filled in above.
  command->OnDeserialized();
  return command;
}

void PresentCommand2::Register() {
  RegisterRecord<PresentCommand2>("PresentCommand2")
      .Operations<&PresentCommand2::ToPresentCommand>();
}
