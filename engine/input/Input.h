#pragma once

// Fingers, the mouse and the keys, as one frame sees them: sampled at its start, constant until the
// next one. Positions are pixels from the lower left corner of the screen.
//
// The window reports what happens between frames, and so do tests:
//
//   Input::Press({320, 500});          // the left mouse button, or a finger with a number
//   Frame::Run(1.0 / 60);              // here it reads Began
//   Input::Release();

#include <cstdint>
#include <string>
#include <vector>

#include "engine/math/Vector.h"

namespace engine {

enum class TouchPhase { Began, Moved, Stationary, Ended, Canceled };

struct Touch {
  int64_t finger;
  TouchPhase phase;
  Vector2 position;
  Vector2 delta;  // since the last frame
};

enum class Key : uint8_t {
  Backspace = 8,
  Return = 13,
  Escape = 27,
  Space = 32,
  Left = 128,
  Right,
  Up,
  Down,
  A = 'A',
  B,
  C,
  D,
  E,
  F,
  G,
  H,
  I,
  J,
  K,
  L,
  M,
  N,
  O,
  P,
  Q,
  R,
  S,
  T,
  U,
  V,
  W,
  X,
  Y,
  Z,
};

class Input {
 public:
  static constexpr int64_t kMouse = -1;

  // In the order in which they began. One that has ended stays for one frame.
  static const std::vector<Touch>& Touches();
  static int TouchCount() { return static_cast<int>(Touches().size()); }

  // The mouse appears as a touch while its left button is held.
  static bool IsMouseHeld();
  static Vector2 MousePosition();

  static bool IsKeyDown(Key key);  // in the frame in which it goes down
  static bool IsKeyHeld(Key key);
  static bool IsKeyUp(Key key);  // in the frame in which it comes up
  // What was typed since the last frame, as text, with "\b" for the backspace key and "\n" for
  // return.
  static const std::string& TypedText();
  // Changes the text by that. True when return ended it; what follows is left out.
  static bool TypeInto(std::string& text);
  // While somebody types a text, its keys are nobody else's: all of them read as up.
  static void SetTyping(bool isTyping);

  // --- what happens between frames ---
  static void Press(Vector2 position, int64_t finger = kMouse);
  static void Move(Vector2 position, int64_t finger = kMouse);
  static void Release(int64_t finger = kMouse);
  static void Cancel(int64_t finger = kMouse);
  static void CancelAll();  // also those that no frame has seen yet
  static void PressKey(Key key);
  static void ReleaseKey(Key key);
  static void Type(const std::string& text);

  // Starts the next frame's view. What is pressed and released in between shows as pressed for one
  // frame first.
  static void Sample();
  static void Reset();

 private:
  struct State;
  static State& All();
};

}  // namespace engine
