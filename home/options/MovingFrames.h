#pragma once

// The three frames that carry an account to another device: the old one issues a code, the new one
// enters it and starts anew.

#include "engine/ui/Label.h"
#include "services/screens/FrameWindowBase.h"

// "MovingMain": explains, and leads to the other two.
class MovingMainDialogManager : public FrameWindowBase {
 public:
  void OnInfoClick();
  void OnPublishClick();
  void OnUseClick() { WindowManager::PushFrame("MovingConfirm"); }

  engine::Stream<engine::Unit> OnFrameStart(std::shared_ptr<FrameOption> opt) override;
  engine::Stream<engine::Unit> OnFrameActivate() override;
  engine::Stream<engine::Unit> OnFrameFinish() override;
};

// "MovingPublish": shows the code.
class MovingPublishDialogManager : public FrameWindowBase {
 public:
  engine::Ref<engine::Label> MovingCodeLabel, ExpireLabel;

  engine::Stream<engine::Unit> OnFrameStart(std::shared_ptr<FrameOption> opt) override;
};

// "MovingConfirm": asks for one. The title opens it as well.
class MovingConfirmDialogManager : public FrameWindowBase {
 public:
  void OnOkClick();
  void OnCancelClick() { WindowManager::PopFrame(); }

  engine::Stream<engine::Unit> OnFrameStart(std::shared_ptr<FrameOption> opt) override;

 private:
  void Execute(const std::string& code);
};

void RegisterMovingFrames();
