#pragma once

// Opens at a tap on the house.

#include "engine/ui/Label.h"
#include "services/dialogs/GeneralDialogManager.h"

class HomeLevelDialogManager : public GeneralDialogManager {
 public:
  engine::Ref<engine::Label> Number;  // level, experience, and what is missing to the next

  static void Register();
};
