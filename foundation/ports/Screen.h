#pragma once

#include <functional>

#include "foundation/ports/Port.h"

// The screen as a whole; implemented by the services.
class Screen {
 public:
  virtual ~Screen() = default;

  // Keeps touches from the screen until the function that it returns is called, once. Locks are
  // counted. That function does nothing when the screen that was locked is gone.
  virtual std::function<void()> Lock() {
    return [] {};
  }

  // Asks the player whether to leave the app. Silent: nobody objects.
  virtual void ConfirmOutgoing(std::function<void(bool)> answer) { answer(true); }
};
