/*
 * Registers the login bonus result and its two nested element types under their names.
 */
#include "account/LoginBonusResult.h"

#include "foundation/json/RegisterRecord.h"

void LoginBonusResult::Register() {
  RegisterRecord<LoginSheetElement>("LoginBonusResult+LoginSheetElement");
  RegisterRecord<BonusElement>("LoginBonusResult+BonusElement");
  RegisterRecord<LoginBonusResult>("LoginBonusResult");
}
