#pragma once

#include "engine/ui/Label.h"

// Announces a new level of the home, with the stamina and the party cost that it allows.
class LevelUpDialog : public engine::Component {
 public:
  engine::Ref<engine::Label> beforeLevel, afterLevel, stamina, cost;

  static void Register();
};
