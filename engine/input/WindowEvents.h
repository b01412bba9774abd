#pragma once

namespace engine {

// What the window reports: fingers, mouse and keys go to Input, its size to Screen, and the life of
// the program (minimised, restored, in front or not) to Frame.
class WindowEvents {
 public:
  // Called between frames. False once the player has closed the window.
  static bool Poll();
};

}  // namespace engine
