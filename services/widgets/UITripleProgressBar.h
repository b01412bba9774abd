#pragma once

#include "engine/ui/ProgressBar.h"

// Shows two values before one background, such as an experience before and after a merge.
class UITripleProgressBar : public engine::ProgressBar {
 public:
  engine::Ref<engine::Widget> foregroundWidget2;

  // As Value() is for the first foreground.
  float Value2() const;
  void SetValue2(float value);

  // Of all three widgets.
  float Alpha() const;
  void SetAlpha(float alpha);

  void OnStart() override;
  void ForceUpdate() override;

  static void Register();

 private:
  float value2_ = 1;
};
