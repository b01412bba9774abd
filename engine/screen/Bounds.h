#pragma once

#include <algorithm>

#include "engine/math/Vector.h"

namespace engine {

// A box around things, in the space of some object.
struct Bounds {
  Vector3 min, max;

  Vector3 Centre() const { return (min + max) * 0.5f; }
  Vector3 Size() const { return max - min; }
  void Include(Vector3 point) {
    min = {std::min(min.x, point.x), std::min(min.y, point.y), std::min(min.z, point.z)};
    max = {std::max(max.x, point.x), std::max(max.y, point.y), std::max(max.z, point.z)};
  }
};

}  // namespace engine
