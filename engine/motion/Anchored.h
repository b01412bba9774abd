#pragma once

#include "engine/math/Vector.h"

namespace engine {

// A component that places its object by anchors. Whoever wants such an object elsewhere moves the
// anchors: a position that is set directly would not last.
class Anchored {
 public:
  virtual ~Anchored() = default;
  virtual bool IsAnchored() const = 0;
  virtual void MoveBy(Vector2 offset) = 0;
};

}  // namespace engine
