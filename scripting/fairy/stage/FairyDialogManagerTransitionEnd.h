#pragma once

#include "engine/motion/Tween.h"

// The longest tween of a transition: at its end it removes all tweens from its object.
class FairyDialogManagerTransitionEnd : public engine::Tween {
 public:
  float from = 0;
  float to = 1;
  float value = 0;

  // Runs from its present value to `timer`.
  static FairyDialogManagerTransitionEnd& Begin(engine::SceneObject& object, float duration,
                                                float timer) {
    return Tween::Begin<FairyDialogManagerTransitionEnd>(object, duration, timer);
  }

  void OnUpdate(float factor, bool isFinished) override;
  void SetStartToCurrentValue() override { from = value; }
  void SetEndToCurrentValue() override { to = value; }

  static void Register();
};
