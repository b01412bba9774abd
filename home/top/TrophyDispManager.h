#pragma once

// The shelf of trophies beside the house, on which none is shown at first.

#include "engine/ui/Sprite.h"

class TrophyDispManager : public engine::Component {
 public:
  engine::Ref<engine::Sprite> spriteRuzUdud;

  void OnStart() override;

  static void Register();
};
