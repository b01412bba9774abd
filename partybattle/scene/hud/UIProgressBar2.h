#pragma once

#include "engine/ui/ProgressBar.h"

// A bar that leaves a trail when it falls. The child named as its foreground with "_Front" behind
// it shows a new value at once; the foreground itself follows a fall a moment later.
class UIProgressBar2 : public engine::ProgressBar {
 public:
  float progressUpdateTime = 0.5f;

  float RealValue() const { return realValue; }
  void SetRealValue(float value);
  void ForceUpdate2();

  void OnLateFrame() override;

  static void Register();

 private:
  engine::Ref<engine::Widget> mFG2;
  float timer = 0;  // since the last change
  bool baseUpdateFlag = false;
  bool updateTimerFlag = false;
  float realValue = 1;
};
