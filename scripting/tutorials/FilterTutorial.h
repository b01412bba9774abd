#pragma once

#include <string>

#include "scripting/tutorials/TutorialController.h"

// The spotlight: four dark masks around a hole, which alone lets touches through, with a ring, a
// pointer and a balloon. Parts that its layout lacks are left out.
class FilterTutorial : public engine::Component {
 public:
  using Side = TutorialController::ShowCursorPosition;

  bool touchFilter = false;
  void OnTouch() { touchFilter = true; }

  // All in its own coordinates.
  void SetHole(engine::Rect hole, bool showRing);
  void SetPointer(engine::Rect hole, Side side);
  void SetBalloon(engine::Rect hole, Side side, engine::Vector2 offset, float textWidth,
                  const std::string& text, bool showWaitButton);

  void SetSkip(engine::Rect hole, bool shown);  // at the other end of the screen
  void OnSkip() { TutorialController::Leave(); }

  static void Register();
};
