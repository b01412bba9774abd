#pragma once

#include <string_view>

#include "foundation/ports/Port.h"

// What screens and sounds ask of a run or a party battle; open while its scene is up.
class DungeonController {
 public:
  virtual ~DungeonController() = default;

  virtual void SetPaused(bool /*paused*/) {}     // the main loop and the player's input wait
  virtual void SetTouchShown(bool /*shown*/) {}  // the controls that the player touches
  virtual bool IsGameOver() { return false; }
  virtual void OpenItemMenu(bool /*openMenu*/) {}
  virtual void SetMusicAfterContinue(std::string_view /*soundName*/) {}
  virtual void ExitApplication() {}  // what a run needs before the game quits
};
