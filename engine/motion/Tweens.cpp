#include "engine/motion/Tweens.h"

#include "engine/motion/Anchored.h"
#include "engine/motion/Tintable.h"
#include "engine/object/Registry.h"

namespace engine {

Vector3 PositionTween::Value() const {
  return worldSpace ? Owner().WorldPosition() : Owner().LocalPosition();
}

void PositionTween::SetValue(Vector3 position) {
  if (worldSpace) return Owner().SetWorldPosition(position);
  auto* anchored = Owner().Get<Anchored>();
  if (!anchored || !anchored->IsAnchored()) return Owner().SetLocalPosition(position);
  const Vector3 offset = position - Owner().LocalPosition();
  anchored->MoveBy({offset.x, offset.y});
}

void PositionTween::OnUpdate(float factor, bool) { SetValue(Lerp(from, to, factor)); }

void ScaleTween::OnUpdate(float factor, bool) { Owner().SetLocalScale(Lerp(from, to, factor)); }

void RotationTween::OnUpdate(float factor, bool) {
  Owner().SetLocalRotation(Quaternion::Euler(Lerp(from, to, factor)));
}

Colour ColourTween::Value() const {
  auto* tintable = Owner().Get<Tintable>();
  return tintable ? tintable->GetColour() : Colour();
}

void ColourTween::OnUpdate(float factor, bool) {
  if (auto* tintable = Owner().Get<Tintable>()) tintable->SetColour(Lerp(from, to, factor));
}

float AlphaTween::Value() const {
  auto* tintable = Owner().Get<Tintable>();
  return tintable ? tintable->GetColour().a : 1;
}

void AlphaTween::OnUpdate(float factor, bool) {
  auto* tintable = Owner().Get<Tintable>();
  if (!tintable) return;
  Colour colour = tintable->GetColour();
  colour.a = Lerp(from, to, factor);
  tintable->SetColour(colour);
}

namespace {

template <class T>
ClassBuilder<T> RegisterTween(const char* name) {
  return Registry::Class<T, Tween>(name).Field("from", &T::from).Field("to", &T::to);
}

}  // namespace

void RegisterTweens() {
  Tween::Register();
  RegisterTween<PositionTween>("PositionTween").Field("worldSpace", &PositionTween::worldSpace);
  RegisterTween<ScaleTween>("ScaleTween");
  RegisterTween<RotationTween>("RotationTween");
  RegisterTween<ColourTween>("ColourTween");
  RegisterTween<AlphaTween>("AlphaTween");
}

}  // namespace engine
