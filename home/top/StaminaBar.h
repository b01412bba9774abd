#pragma once

// The stamina gauge of the header. It runs to a new value, and shows what is beyond the maximum.

#include <optional>

#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"

class StaminaBar : public engine::Component {
 public:
  float tweenTime = 0.5f;
  engine::Ref<engine::Label> labelValue, StaminaRest;
  engine::Ref<engine::ProgressBar> guageBar;

  void SetMax(int32_t value);
  void SetValue(int32_t value);  // the first one is there at once
  void updateText(int32_t val);

  void OnFrame() override;

  static void Register();

 private:
  void Show(float fill, int32_t number);

  int32_t maxValue = 0;
  std::optional<int32_t> nowValue;
  float guageValue = 0;
  float tweenTimer = 0;  // what is left of the run
};
