#pragma once

// A position tween that only ever sets whole numbers, so that pixels stay sharp.
//
//   TweenPositionInt::Begin(*panel, 0.2f, {0, 80, 0});

#include "engine/motion/Tween.h"

class TweenPositionInt : public engine::Tween {
 public:
  engine::Vector3 from, to;
  bool worldSpace = false;

  engine::Vector3 value() const;
  void SetValue(engine::Vector3 position);  // cut toward zero; moves the anchors of an anchored one

  static TweenPositionInt& Begin(engine::SceneObject& go, float duration, engine::Vector3 pos) {
    return engine::Tween::Begin<TweenPositionInt>(go, duration, pos);
  }

  void OnUpdate(float factor, bool isFinished) override;
  void SetStartToCurrentValue() override { from = value(); }
  void SetEndToCurrentValue() override { to = value(); }
  void SetCurrentValueToStart() { SetValue(from); }
  void SetCurrentValueToEnd() { SetValue(to); }

  static void Register();
};
