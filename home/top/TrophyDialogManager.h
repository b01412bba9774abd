#pragma once

// Opens at a tap on the trophy.

#include "engine/ui/Label.h"
#include "services/dialogs/GeneralDialogManager.h"

class TrophyDialogManager : public GeneralDialogManager {
 public:
  engine::Ref<engine::Label> MaxSoul;

  static void Register();
};
