#include "engine/ui/Drawable.h"

namespace engine {

void Drawable::SetQueue(int queue) {
  if (queue_ == queue) return;
  queue_ = queue;
  Canvas::OrderChanged();
}

}  // namespace engine
