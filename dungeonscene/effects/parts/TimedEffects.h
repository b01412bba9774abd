#pragma once

// Small components with which an effect runs by itself.

#include <vector>

#include "engine/motion/Tweens.h"

// Lightning in several places, each after its delay.
class EffectThunderManager : public engine::Component {
 public:
  std::vector<engine::Vector3> effectPos;
  std::vector<float> playEffectDelay;

  void OnStart() override;
};

// Leaves sparks behind a picture that moves sideways in a parent that moves up or down.
class EffectPickupLocus : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> spriteLocus;  // removes itself

  void OnStart() override;
  void OnFrame() override;
};

// A bonus that flies in a curve: one tween moves it up or down, the other sideways.
class EffectTimePlusManager : public engine::Component {
 public:
  engine::Ref<engine::PositionTween> tweenRoot, tweenChild;

  void SetFrom(float x, float y);
};

// Marks the effect of a new level.
class EffectLevelup : public engine::Component {};

void RegisterTimedEffects();
