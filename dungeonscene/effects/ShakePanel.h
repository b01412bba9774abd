#pragma once

#include "engine/math/Vector.h"
#include "engine/object/Component.h"

// Jitters its object around the place where it started.
class ShakePanel : public engine::Component {
 public:
  void Shake(float intensity, float decay);  // it loses `decay` 30 times a second

  void OnStart() override;
  void OnFrame() override;

  static void Register();

 private:
  engine::Vector3 originPosition;
  float shake_intensity = 0;
  float shake_decay = 0;
};
