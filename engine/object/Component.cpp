/*
 * Moves a component between active and inactive and calls its hooks on the way. A component is
 * active only when it has woken, is enabled and its object is shown; Activate and Deactivate keep
 * its place in Steps in line with that.
 */
#include "engine/object/Component.h"

#include "engine/frame/Callback.h"
#include "engine/frame/Routine.h"
#include "engine/frame/Schedule.h"
#include "engine/frame/Steps.h"
#include "engine/object/SceneObject.h"

namespace engine {

bool Component::IsActiveAndEnabled() const { return enabled_ && owner_->IsShown(); }

void Component::SetEnabled(bool enabled) {
  if (enabled_ == enabled) return;
  enabled_ = enabled;
  if (enabled) {
    Activate();
  } else {
    Deactivate();
  }
}

void Component::Activate() {
  if (active_ || !awake_ || !IsActiveAndEnabled() || IsDestroyed()) return;
  // Set before OnEnable runs, so that a hook which disables its own component finds it active and
  // gets its OnDisable.
  active_ = true;
  Steps::Enter(*this);
  ActivityChanged();
  Guarded("OnEnable", owner_, [&] { OnEnable(); });
}

void Component::Deactivate() {
  ActivityChanged();  // also of one that was shown but had not woken yet
  if (!active_) return;
  active_ = false;
  Steps::Leave(*this);
  Guarded("OnDisable", owner_, [&] { OnDisable(); });
}

void Component::End() {
  if (!awake_) return;
  // Cleared first, so OnDestroy runs once even if End is reached again from within it.
  awake_ = false;
  Guarded("OnDestroy", owner_, [&] { OnDestroy(); });
}

Routine Component::OnStartRoutine() { return {}; }

RoutineHandle Component::StartRoutine(Routine routine) {
  return Schedule::Start(*owner_, std::move(routine), this);
}

}  // namespace engine
