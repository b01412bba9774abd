/*
 * Tests whether a world point lies in an object's touch box, and has the widget fit that box on
 * waking if it is set to do so.
 */
#include "engine/ui/BoxCollider.h"

#include <cmath>

#include "engine/object/Registry.h"
#include "engine/ui/Widget.h"

namespace engine {

bool BoxCollider::Contains(Vector3 world) const {
  const Placement& placement = Owner().WorldPlacement();
  // What is scaled to nothing cannot be touched.
  if (placement.columnX.Length() == 0 || placement.columnY.Length() == 0) return false;
  const Vector3 local = Owner().ToLocal(world) - centre;
  // Compares twice the distance with the whole side: at a width of 100, a local x of 50 is still
  // inside. Depth is ignored.
  return std::abs(local.x) * 2 <= size.x && std::abs(local.y) * 2 <= size.y;
}

void BoxCollider::OnAwake() {
  auto* widget = Owner().Get<Widget>();
  if (widget && widget->resizesCollider) widget->ResizeCollider();
}

void BoxCollider::Register() {
  Registry::Class<BoxCollider, Component>("BoxCollider")
      .ForScripts()
      .Fields<&BoxCollider::centre, &BoxCollider::size, &BoxCollider::secondsToRead,
              &BoxCollider::isLock>();
}

}  // namespace engine
