#pragma once

#include "engine/math/Vector.h"

namespace engine {

class SceneObject;

// Hands the touches of a frame to the objects under them, and drags to the scroll views around
// those.
class Touching {
 public:
  static void Deliver();
  // What the object shows is new. Whoever taps on in the same place means what was there before.
  static void Renewed(const SceneObject& object);
  // Scrolls the list under the mouse; positive is towards its start.
  static void TurnWheel(float notches);
  static void Reset();
};

}  // namespace engine
