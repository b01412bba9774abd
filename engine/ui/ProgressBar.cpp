/*
 * Keeps an exact value between 0 and 1, rounds it to steps for those who read it, and shows it in
 * the foreground widget. SetValue stores, redraws through ForceUpdate and then tells the handlers;
 * derived bars change the look by overriding ForceUpdate, or store through TakeValue without
 * telling.
 */
#include "engine/ui/ProgressBar.h"

#include <cmath>

#include "engine/object/Registry.h"
#include "engine/ui/Sprite.h"

namespace engine {

namespace {

constexpr float kInvisible = 0.001f;

}  // namespace

float ProgressBar::Value() const {
  if (numberOfSteps < 2) return value_;
  // Both ends count as steps, so five steps have four gaps: 0.3 becomes 1.2, rounds to 1 and gives
  // 0.25. Below two steps this would divide by zero.
  const auto last = static_cast<float>(numberOfSteps - 1);
  return std::nearbyint(value_ * last) / last;
}

void ProgressBar::SetValue(float value) {
  value = std::clamp(value, 0.0f, 1.0f);
  if (value == value_) return;
  // Taken before value_ changes, to compare stepped values. The exact value is stored even when
  // the step stays the same.
  const float before = Value();
  value_ = value;
  if (Value() == before) return;
  // Drawn first, so the handlers find the bar up to date.
  ForceUpdate();
  Tell(*this, "changed", changed, Value());
}

float ProgressBar::Alpha() const {
  return foreground ? foreground->Alpha() : background ? background->Alpha() : 1;
}

void ProgressBar::SetAlpha(float alpha) {
  if (foreground) foreground->SetAlpha(alpha);
  if (background) background->SetAlpha(alpha);
}

void ProgressBar::OnStart() { ForceUpdate(); }

void ProgressBar::ForceUpdate() {
  if (foreground) ShowIn(*foreground, Value());
}

void ProgressBar::ShowIn(Widget& widget, float value) const {
  auto* sprite = dynamic_cast<Sprite*>(&widget);
  // A filled sprite gets its direction anew each time, so a changed `direction` shows with the
  // next update.
  if (sprite && sprite->GetKind() == Sprite::Kind::Filled) {
    sprite->SetFillDirection(IsVertical() ? Sprite::FillDirection::Vertical
                                          : Sprite::FillDirection::Horizontal);
    sprite->SetFillInverted(IsInverted());
    sprite->SetFillAmount(value);
    return;
  }
  // Inverted bars grow from the far end: 0.25 is drawn from 0.75 to 1.
  const float start = IsInverted() ? 1 - value : 0;
  widget.SetDrawnPart(IsVertical() ? Rect{0, start, 1, value} : Rect{start, 0, value, 1});
  // Switches the widget on again too, whoever disabled it, once the value is above the limit.
  widget.SetEnabled(value > kInvisible);
}

void ProgressBar::Register() {
  Registry::Enumeration<Direction>("ProgressBar+Direction")
      .Entry("LeftToRight", Direction::LeftToRight)
      .Entry("RightToLeft", Direction::RightToLeft)
      .Entry("BottomToTop", Direction::BottomToTop)
      .Entry("TopToBottom", Direction::TopToBottom);
  Registry::Class<ProgressBar, Component>("ProgressBar")
      .ForScripts()
      .Fields<&ProgressBar::direction, &ProgressBar::numberOfSteps, &ProgressBar::foreground,
              &ProgressBar::background, &ProgressBar::changed>()
      .Property<&ProgressBar::Value, &ProgressBar::SetValue>("value")
      .Property<&ProgressBar::Alpha, &ProgressBar::SetAlpha>("alpha")
      .Operations<&ProgressBar::ForceUpdate>();
}

}  // namespace engine
