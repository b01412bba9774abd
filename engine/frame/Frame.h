#pragma once

// One frame of the program. The main loop, and tests, call Frame::Run; nothing else drives the
// game. Much of the game rests on its order:
//
//    1  the clock moves on
//    2  fingers and keys are sampled; device services tell their events
//    3  web answers, loaded resources and work of other threads arrive; a loaded scene wakes
//    4  buttons and other targets hear of touches
//    5  OnStart
//    6  OnFixedStep, as often as game time asks for it
//    7  OnMotionStep: tweens, clips, figures, scrolling
//    8  OnFrame
//    9  routines, delayed calls and timers, in the order in which they were started
//   10  OnStart of what is new since 5; OnLateFrame
//   11  what was to be destroyed at the end of the frame
//   12  anchors, changed geometry, drawing; developer windows last
//   13  routines that wait for the end of the frame; scenes loaded "at once"; memory is freed
//
// Within a step, components run in the order of their creation.

#include <functional>

namespace engine {

class Frame {
 public:
  // The steps between which the engine's own services take their turn, in this order.
  enum class Step { Input, Results, UiEvents, Motion, Drawing };

  // Lists a service for a step, after those that are there. Done once, at program start.
  static void Add(Step step, std::function<void()> service);
  static void RemoveServices();

  static void Run(double realSeconds);
  static void Run(double realSeconds, int times);

  // Callbacks between frames. Game time stands while the program is paused.
  static void Pause(bool paused);
  static void Focus(bool focused);
  static void Quit();
  static bool IsQuitting();  // within Quit(): no frame follows
  static bool IsPaused();
};

}  // namespace engine
