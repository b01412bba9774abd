#pragma once

#include "services/screens/WindowManager.h"

// The base of every screen that WindowManager opens. Override the steps that your screen needs; the
// others are over at once.
class FrameWindowBase : public WindowManager::IFrameWindow {
 public:
  engine::Stream<engine::Unit> OnFrameStart(std::shared_ptr<FrameOption> opt) override;
  engine::Stream<engine::Unit> OnFrameActivate() override;
  engine::Stream<engine::Unit> OnFrameDeactivate() override;
  engine::Stream<engine::Unit> OnFrameFinish() override;

  // Sent by the dialog stack when it closes this frame.
  void CloseFromDialogManager();

  static void Register();
};
