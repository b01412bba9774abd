#pragma once

#include "engine/ui/Sprite.h"

// A bar of hit points that grows with their maximum, up to 100. Both sprites have their pivot on
// the left.
class HPGaugeController : public engine::Component {
 public:
  engine::Ref<engine::Sprite> spriteFrame, spriteBar;
  int gauge_height = 16;
  int frame_height = 20;

  void SetHeight(int bar, int frame);  // from the next SetMaxHP on
  void SetMaxHP(int max_hp, float max_width);
  void SetNowHP(int hp);
  void SetColor(float r, float g, float b, float a) { spriteBar->SetColour({r, g, b, a}); }

  static void Register();

 private:
  int _max_hp = 0;
};
