#pragma once

#include "foundation/ports/Port.h"

// Schedules the notice that stamina is full, for players who want it.
class StaminaNotice {
 public:
  virtual ~StaminaNotice() = default;

  virtual bool CheckNotification() { return false; }  // whether the player wants it
  virtual void SetNotification() {}
};
