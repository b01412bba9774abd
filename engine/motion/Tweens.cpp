/*
 * Blends `from` and `to` by a factor that already has the curve applied, and writes the result to
 * the object, its area or its widget. The values are read back from the same places when a tween
 * takes the present state as its start or end.
 */
#include "engine/motion/Tweens.h"

#include "engine/object/Registry.h"
#include "engine/ui/Widget.h"

namespace engine {

Vector3 PositionTween::Value() const {
  return worldSpace ? Owner().WorldPosition() : Owner().LocalPosition();
}

void PositionTween::SetValue(Vector3 position) {
  if (worldSpace) return Owner().SetWorldPosition(position);
  auto* area = Owner().Get<Area>();
  if (!area || !area->IsAnchored()) return Owner().SetLocalPosition(position);
  // An anchored area is moved by the difference: from x 10 to x 15, MoveBy gets 5.
  const Vector3 offset = position - Owner().LocalPosition();
  area->MoveBy({offset.x, offset.y});
}

void PositionTween::OnUpdate(float factor, bool) { SetValue(Lerp(from, to, factor)); }

void ScaleTween::OnUpdate(float factor, bool) { Owner().SetLocalScale(Lerp(from, to, factor)); }

void RotationTween::OnUpdate(float factor, bool) {
  Owner().SetLocalRotation(Quaternion::Euler(Lerp(from, to, factor)));
}

Colour ColourTween::Value() const {
  // An object without a widget gives a default colour here, and OnUpdate then changes nothing.
  auto* widget = Owner().Get<Widget>();
  return widget ? widget->GetColour() : Colour();
}

void ColourTween::OnUpdate(float factor, bool) {
  if (auto* widget = Owner().Get<Widget>()) widget->SetColour(Lerp(from, to, factor));
}

float AlphaTween::Value() const {
  auto* area = Owner().Get<Area>();
  return area ? area->Alpha() : 1;
}

void AlphaTween::OnUpdate(float factor, bool) {
  if (auto* area = Owner().Get<Area>()) area->SetAlpha(Lerp(from, to, factor));
}

namespace {

// Hands the builder back, so that a class can add fields of its own, as PositionTween does.
template <class T>
ClassBuilder<T> RegisterTween(const char* name) {
  return Registry::Class<T, Tween>(name).template Fields<&T::from, &T::to>();
}

}  // namespace

void RegisterTweens() {
  // Comes first, since the classes below name Tween as their base.
  Tween::Register();
  RegisterTween<PositionTween>("PositionTween").Fields<&PositionTween::worldSpace>();
  RegisterTween<ScaleTween>("ScaleTween");
  RegisterTween<RotationTween>("RotationTween");
  RegisterTween<ColourTween>("ColourTween");
  RegisterTween<AlphaTween>("AlphaTween");
}

}  // namespace engine
