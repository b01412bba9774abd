/*
 * Reports a changed draw queue to the canvas and gives a bare point as default bounds.
 */
#include "engine/ui/Drawable.h"

namespace engine {

void Drawable::SetQueue(int queue) {
  if (queue_ == queue) return;
  queue_ = queue;
  Canvas::OrderChanged();
}

Bounds Drawable::WorldBounds() const {
  const Vector3 position = Owner().WorldPosition();
  return {position, position};
}

}  // namespace engine
