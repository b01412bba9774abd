#pragma once

// Which components are called in which step of a frame. A component enters the lists when its start
// hooks have run, and is in them only while it is active; within a step the order is that of
// creation.

#include <cstdint>
#include <vector>

#include "engine/object/Component.h"

namespace engine {

class Steps {
 public:
  static void Enter(Component& component);  // active from now on
  static void Leave(Component& component);

  static void RunStarts();
  static void RunFixed();
  static void RunMotion();
  static void RunFrame();
  static void RunLate();

  // App life: a pause or quit callback runs to its end before the program goes on.
  static void Pause(bool paused);
  static void Focus(bool focused);
  static void Quit();

 private:
  class List;
  struct Lists;
  static Lists& All();
};

}  // namespace engine
