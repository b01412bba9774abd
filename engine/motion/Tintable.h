#pragma once

#include "engine/math/Vector.h"

namespace engine {

// A component that shows a colour, or only an alpha: what colour and alpha tweens act on.
class Tintable {
 public:
  virtual ~Tintable() = default;
  virtual Colour GetColour() const = 0;
  virtual void SetColour(Colour colour) = 0;
};

}  // namespace engine
