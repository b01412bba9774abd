/*
 * Draws a hit point bar by resizing its sprites for the maximum and scaling the inner one for the
 * present value. SetMaxHP has to come first.
 */
#include "dungeonscene/figures/HPGaugeController.h"

#include <algorithm>

#include "engine/object/Registry.h"

void HPGaugeController::SetHeight(int bar, int frame) {
  gauge_height = bar;
  frame_height = frame;
}

void HPGaugeController::SetMaxHP(int max_hp, float max_width) {
  _max_hp = max_hp;
  // With a max_width of 200, 50 points give a frame of 100 and a bar of 98.
  const int width =
      static_cast<int>(std::clamp(static_cast<float>(max_hp) / 100, 0.0f, 1.0f) * max_width);
  spriteFrame->SetSize(width, frame_height);
  spriteBar->SetSize(std::max(width - 2, 0), gauge_height);
}

void HPGaugeController::SetNowHP(int hp) {
  hp = std::max(hp, 0);
  // The comparison also catches a maximum of 0 before the division.
  const float part = hp >= _max_hp ? 1 : static_cast<float>(hp) / static_cast<float>(_max_hp);
  spriteBar->Owner().SetLocalScale({part, 1, 1});
}

void HPGaugeController::Register() {
  using Self = HPGaugeController;
  engine::Registry::Class<Self, engine::Component>("HPGaugeController")
      .Fields<&Self::spriteFrame, &Self::spriteBar, &Self::gauge_height, &Self::frame_height>()
      .Operations<&Self::SetMaxHP, &Self::SetNowHP, &Self::SetColor>();
}
