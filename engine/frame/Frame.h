#pragma once

// One frame of the program, in one fixed order. The main loop, and tests, call Frame::Run; nothing
// else drives the game.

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
  static bool IsPaused();
};

}  // namespace engine
