/*
 * Moves a number between two ends on each update and, on the finishing one, destroys the tweens of
 * its object, itself included.
 */
#include "scripting/fairy/stage/FairyDialogManagerTransitionEnd.h"

#include <algorithm>

#include "engine/object/Registry.h"

void FairyDialogManagerTransitionEnd::OnUpdate(float factor, bool isFinished) {
  // A factor of 1.2 counts as 1, so value never passes `to`.
  value = engine::Lerp(from, to, std::clamp(factor, 0.f, 1.f));
  if (!isFinished) return;
  for (Component* component : Owner().Components()) {
    if (dynamic_cast<Tween*>(component)) engine::SceneObject::Destroy(*component);
  }
}

void FairyDialogManagerTransitionEnd::Register() {
  using Self = FairyDialogManagerTransitionEnd;
  engine::Registry::Class<Self, Tween>("FairyDialogManagerTransitionEnd")
      .Fields<&Self::from, &Self::to, &Self::value>()
      .Field("timer", &Self::value);
}
