#include "services/widgets/UITripleProgressBar.h"

#include <algorithm>
#include <cmath>

#include "engine/object/Registry.h"

float UITripleProgressBar::Value2() const {
  if (numberOfSteps < 2) return value2_;
  const auto last = static_cast<float>(numberOfSteps - 1);
  return std::nearbyint(value2_ * last) / last;
}

void UITripleProgressBar::SetValue2(float value) {
  const float before = Value2();
  value2_ = std::clamp(value, 0.0f, 1.0f);
  if (Value2() != before) ForceUpdate();
}

float UITripleProgressBar::Alpha() const {
  return !foreground && foregroundWidget2 ? foregroundWidget2->Alpha() : ProgressBar::Alpha();
}

void UITripleProgressBar::SetAlpha(float alpha) {
  ProgressBar::SetAlpha(alpha);
  if (foregroundWidget2) foregroundWidget2->SetAlpha(alpha);
}

void UITripleProgressBar::OnStart() {
  if (background) background->resizesCollider = true;
  ProgressBar::OnStart();
}

void UITripleProgressBar::ForceUpdate() {
  ProgressBar::ForceUpdate();
  if (foregroundWidget2) ShowIn(*foregroundWidget2, Value2());
}

void UITripleProgressBar::Register() {
  engine::Registry::Class<UITripleProgressBar, engine::ProgressBar>("UITripleProgressBar")
      .Field("foregroundWidget2", &UITripleProgressBar::foregroundWidget2)
      .Property<&UITripleProgressBar::Value2, &UITripleProgressBar::SetValue2>("value2")
      .Property<&UITripleProgressBar::Alpha, &UITripleProgressBar::SetAlpha>("alpha");
}
