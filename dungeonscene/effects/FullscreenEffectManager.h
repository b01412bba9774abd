#pragma once

#include "services/screens/FrameWindowBase.h"

// A frame that is nothing but an animation. When that ends, the topmost frame is closed.
class FullscreenEffectManager : public FrameWindowBase {
 public:
  engine::Stream<engine::Unit> OnFrameActivate() override;

  static void Register();
};
