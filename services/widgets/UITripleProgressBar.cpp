#include "services/widgets/UITripleProgressBar.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/object/Registry.h"
#include "engine/screen/Camera.h"

void UITripleProgressBar::Replace(WidgetRef& place, const WidgetRef& widget) {
  isDirty_ |= std::exchange(place, widget) != widget;
}

engine::Ref<engine::Camera> UITripleProgressBar::cachedCamera() {
  if (!camera_) camera_ = engine::Camera::OfLayer(Owner().layer);
  return camera_;
}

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

void UITripleProgressBar::OnFrame() {
  if (isDirty_) ForceUpdate();
}

void UITripleProgressBar::ForceUpdate() {
  isDirty_ = false;
  ProgressBar::ForceUpdate();
  if (foregroundWidget2) ShowIn(*foregroundWidget2, Value2());
}

void UITripleProgressBar::Register() {
  using C = UITripleProgressBar;
  engine::Registry::Class<C, engine::ProgressBar>("UITripleProgressBar")
      .Property<&C::ForegroundWidget, &C::SetForegroundWidget>("foregroundWidget")
      .Property<&C::ForegroundWidget2, &C::SetForegroundWidget2>("foregroundWidget2")
      .Property<&C::BackgroundWidget, &C::SetBackgroundWidget>("backgroundWidget")
      .Fields<&C::onChange>()
      .Property<&C::cachedTransform>("cachedTransform")
      .Property<&C::cachedCamera>("cachedCamera")
      .Property<&C::Value2, &C::SetValue2>("value2")
      .Property<&C::Alpha, &C::SetAlpha>("alpha");
}
