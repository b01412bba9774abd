#pragma once

#include "engine/motion/Tween.h"

// The longest tween of a transition: at its end it removes all tweens from its object.
class FairyDialogManagerTransitionEnd : public engine::Tween {
 public:
  float from = 0;
  float to = 1;
  float value = 0;

  void OnUpdate(float factor, bool isFinished) override;
  void SetStartToCurrentValue() override { from = value; }
  void SetEndToCurrentValue() override { to = value; }

  static void Register();
};
