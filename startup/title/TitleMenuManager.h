#pragma once

#include "services/screens/FrameWindowBase.h"

// The menu of the title: clears the downloaded content, and moves an account to this device.
class TitleMenuManager : public FrameWindowBase {
 public:
  void OnClearCacheClick();
  void OnMovingClick();
  static void ClearCache();  // without asking; the game starts anew a second later

  engine::Stream<engine::Unit> OnFrameStart(std::shared_ptr<FrameOption> opt) override;

  static void Register();
};
