/*
 * Interpolates between two positions and cuts the result to whole numbers before setting it.
 * SetValue picks the way: world space first, then an anchored area, else the local position.
 */
#include "foundation/scene/TweenPositionInt.h"

#include <cmath>

#include "engine/object/Registry.h"
#include "engine/screen/Area.h"

using engine::Vector3;

namespace {

// Toward zero on both sides: 2.7 becomes 2 and -2.7 becomes -2.
Vector3 Cut(Vector3 v) { return {std::trunc(v.x), std::trunc(v.y), std::trunc(v.z)}; }

}  // namespace

Vector3 TweenPositionInt::value() const {
  return worldSpace ? Owner().WorldPosition() : Owner().LocalPosition();
}

void TweenPositionInt::SetValue(Vector3 position) {
  position = Cut(position);
  auto* area = Owner().Get<engine::Area>();
  if (worldSpace) {
    Owner().SetWorldPosition(position);
  } else if (area && area->IsAnchored()) {
    // MoveBy takes a distance, not a target: from 10 to 12 it is 2. Only x and y are passed on.
    const Vector3 way = Cut(position - Owner().LocalPosition());
    area->MoveBy({way.x, way.y});
  } else {
    Owner().SetLocalPosition(position);
  }
}

void TweenPositionInt::OnUpdate(float factor, bool /*isFinished*/) {
  SetValue(engine::Lerp(from, to, factor));
}

void TweenPositionInt::Register() {
  engine::Registry::Class<TweenPositionInt, engine::Tween>("TweenPositionInt")
      .Fields<&TweenPositionInt::from, &TweenPositionInt::to, &TweenPositionInt::worldSpace>()
      .Property<&TweenPositionInt::value, &TweenPositionInt::SetValue>("value")
      .Property<&TweenPositionInt::value, &TweenPositionInt::SetValue>("position");
}
