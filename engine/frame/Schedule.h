#pragma once

// Everything that goes on after a while: routines, delayed calls and the timers of streams, in one
// list, in the order in which they were started. The frame runs it after the frame steps of the
// components.

#include <functional>
#include <memory>

#include "engine/frame/Routine.h"
#include "engine/object/Ref.h"

namespace engine {

class Component;
class SceneObject;

// Ends a delayed call or timer before its time. Ending it late or twice does nothing.
class Timer {
 public:
  void Cancel();

 private:
  friend class Schedule;
  std::weak_ptr<struct ScheduleEntry> entry_;
};

class Schedule {
 public:
  // A destroyed owner, as in a callback that goes on after its object's end, starts nothing.
  // Given the component that it works for, the routine ends with that as well.
  static RoutineHandle Start(SceneObject& owner, Routine routine,
                             const Component* component = nullptr);
  static RoutineHandle StartForScene(Routine routine);    // ends when the current scene is left
  static RoutineHandle StartForProcess(Routine routine);  // ends by itself only

  // After `seconds` of game time; 0 or less means the next frame. Hiding the owner does not stop
  // it, destroying it does.
  static Timer Call(SceneObject& owner, float seconds, std::function<void()> action);
  // After seconds of unscaled frame time, whoever still lives then.
  static Timer CallUnscaled(double seconds, std::function<void()> action);

  // --- for the frame, the tree and the scenes ---
  static void Run(Moment moment);
  static void OwnerHidden(SceneObject& owner);
  static void OwnerDestroyed(SceneObject& owner);
  static void ComponentDestroyed(const Component& component);
  static void SceneLeft();
  static void Clear();
  static int Count();

 private:
  static Timer CallAfter(std::unique_ptr<Wait> wait, SceneObject* owner,
                         std::function<void()> action);
};

}  // namespace engine
