#pragma once

// A component gives a scene object a behaviour. Derive from it, override the hooks that you need,
// and list its fields and operations once in the registry (engine/object/Registry.h).
//
//   class Spinner : public engine::Component {
//    public:
//     float speed = 30;
//     void OnFrame() override { Owner().Rotate(speed * Clock::DeltaTime()); }
//   };
//
// A hook that a class does not override costs nothing per frame. Hooks are public, since the engine
// finds out by their type whether they are overridden.

#include <cstdint>

#include "engine/object/Ref.h"

namespace engine {

class ClassInfo;
class Routine;
class RoutineHandle;
class SceneObject;

class Component : public Object {
 public:
  SceneObject& Owner() const { return *owner_; }
  const ClassInfo& Class() const { return *class_; }

  // Its own flag; the hooks also depend on whether the object is shown.
  bool IsEnabled() const { return enabled_; }
  void SetEnabled(bool enabled);
  bool IsActiveAndEnabled() const;

  // It ends when the object is hidden, or the object or this component is destroyed.
  RoutineHandle StartRoutine(Routine routine);

  // Once, when the object is first shown; a disabled component wakes as well.
  virtual void OnAwake() {}
  // Each time that object and component become active.
  virtual void OnEnable() {}
  // Once, before its first step of any kind: in the same frame, unless it was made in the late step
  // or after it.
  virtual void OnStart() {}
  // The same as a routine of this object; runs up to its first wait after OnStart.
  virtual Routine OnStartRoutine();
  // Every frame, while shown and enabled. What moves by itself (tweens, clips, momentum) takes its
  // turn in the motion step, before all frame steps.
  virtual void OnFixedStep() {}
  virtual void OnMotionStep() {}
  virtual void OnFrame() {}
  virtual void OnLateFrame() {}
  virtual void OnDisable() {}
  // Only for components that have woken. What must be given back in every case belongs in the
  // destructor.
  virtual void OnDestroy() {}

  // App life, between frames.
  virtual void OnPause(bool /*paused*/) {}
  virtual void OnFocus(bool /*focused*/) {}
  virtual void OnQuit() {}

 protected:
  // For the engine's own base classes, so that OnEnable and OnDisable stay free for those who
  // derive from them: it has become active, or will be inactive from now on.
  virtual void ActivityChanged() {}

 private:
  friend class SceneObject;
  friend class Steps;

  void Activate();
  void Deactivate();
  void End();  // the last hook

  SceneObject* owner_ = nullptr;
  const ClassInfo* class_ = nullptr;
  uint64_t order_ = 0;  // of creation; the steps run in it
  bool enabled_ = true;
  bool awake_ = false;
  bool active_ = false;  // OnEnable has run, OnDisable has not
  bool started_ = false;
};

}  // namespace engine
