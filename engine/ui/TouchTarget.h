#pragma once

#include "engine/input/Input.h"

namespace engine {

// Derive a component from it to be told what fingers do to its object, which needs a BoxCollider. A
// touch belongs to the topmost collider under it, from its beginning to its end; whatever lies
// below gets nothing. Nor does what has just come where the last tap was: for a moment, only what
// that has hit can be touched there.
class TouchTarget {
 public:
  virtual ~TouchTarget() = default;

  virtual void OnPress(const Touch& /*touch*/) {}
  virtual void OnDrag(const Touch& /*touch*/) {}  // it has moved while pressed, wherever it is now
  virtual void OnRelease(const Touch& /*touch*/) {}
  // After OnRelease, when the finger went down and came up on the same topmost object.
  virtual void OnClick() {}
  // Its finger, or the mouse without one, comes over the object or leaves it. A finger that begins
  // to scroll the list around it has left it.
  virtual void OnCover(bool /*isOver*/) {}
};

}  // namespace engine
