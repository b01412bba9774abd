#pragma once

#include "services/screens/FrameWindowBase.h"

// The empty base of a stack of frames. Going back to it means going back to the home screen.
class DummyFrame : public FrameWindowBase {
 public:
  engine::Stream<engine::Unit> OnFrameActivate() override;

  static void Register();
};
