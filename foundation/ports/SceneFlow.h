#pragma once

#include "foundation/ports/Port.h"

// The change from scene to scene; implemented by the start-up library.
class SceneFlow {
 public:
  virtual ~SceneFlow() = default;
  virtual bool IsChanging() { return false; }  // from one scene to the next
  virtual void Reboot() {}                     // starts the game anew from its first scene
};
