#pragma once

// The tweens that every screen uses. Their start and end states are `from` and `to`. One that wakes
// with both the same, as when code has just added it, takes the present state for both: it moves
// nothing until it is told what.

#include "engine/math/Vector.h"
#include "engine/motion/Tween.h"

namespace engine {

template <class T>
void TakePresent(T& tween) {
  if (tween.from != tween.to) return;
  tween.SetStartToCurrentValue();
  tween.SetEndToCurrentValue();
}

// Local positions, or those in the world. An anchored widget is moved by its anchors.
class PositionTween : public Tween {
 public:
  Vector3 from, to;
  bool worldSpace = false;

  Vector3 Value() const;
  void SetValue(Vector3 position);

  void OnAwake() override { TakePresent(*this); }
  void OnUpdate(float factor, bool isFinished) override;
  void SetStartToCurrentValue() override { from = Value(); }
  void SetEndToCurrentValue() override { to = Value(); }
};

class ScaleTween : public Tween {
 public:
  Vector3 from{1, 1, 1}, to{1, 1, 1};

  void OnAwake() override { TakePresent(*this); }
  void OnUpdate(float factor, bool isFinished) override;
  void SetStartToCurrentValue() override { from = Owner().LocalScale(); }
  void SetEndToCurrentValue() override { to = Owner().LocalScale(); }
};

// Angles in degrees, each going straight from its start to its end: 0 to 720 is two full turns.
class RotationTween : public Tween {
 public:
  Vector3 from, to;

  void OnAwake() override { TakePresent(*this); }
  void OnUpdate(float factor, bool isFinished) override;
  void SetStartToCurrentValue() override { from = Owner().LocalRotation().EulerAngles(); }
  void SetEndToCurrentValue() override { to = Owner().LocalRotation().EulerAngles(); }
};

// The colour of the object's widget, alpha included.
class ColourTween : public Tween {
 public:
  Colour from, to;

  Colour Value() const;

  void OnAwake() override { TakePresent(*this); }
  void OnUpdate(float factor, bool isFinished) override;
  void SetStartToCurrentValue() override { from = Value(); }
  void SetEndToCurrentValue() override { to = Value(); }
};

// The alpha of the object's widget or panel.
class AlphaTween : public Tween {
 public:
  float from = 1, to = 1;

  float Value() const;

  void OnAwake() override { TakePresent(*this); }
  void OnUpdate(float factor, bool isFinished) override;
  void SetStartToCurrentValue() override { from = Value(); }
  void SetEndToCurrentValue() override { to = Value(); }
};

void RegisterTweens();

}  // namespace engine
