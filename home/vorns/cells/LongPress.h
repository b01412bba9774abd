#pragma once

#include "engine/math/Vector.h"

namespace engine {
class SceneObject;
}

// Tells when a button has been held long enough to ask for details: once for each press, never in a
// tutorial, and not while the list around it moves with the finger.
class LongPress {
 public:
  static constexpr float kSeconds = 0.36f;

  bool Step(engine::SceneObject& button);  // every frame; true at that moment

 private:
  float pressTime_ = 0;
  bool hasFired_ = false;
  engine::Vector3 listPlace_;
};
