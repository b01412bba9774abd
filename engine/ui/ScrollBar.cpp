/*
 * Draws a thumb whose length is the shown part of the content and whose place is the value. A view
 * reports through Follow, which tells no handlers; a finger goes through SetValue, which does.
 */
#include "engine/ui/ScrollBar.h"

#include "engine/object/Registry.h"

namespace engine {

void ScrollBar::SetSize(float size) { Follow(Value(), size); }

void ScrollBar::Follow(float value, float size) {
  size = std::clamp(size, 0.0f, 1.0f);
  if (value == Value() && size == size_) return;
  // Stored silently, or the view's report would come back to it as a command.
  TakeValue(value);
  size_ = size;
  ForceUpdate();
}

void ScrollBar::ForceUpdate() {
  if (!foreground) return;
  if (hidesWhenAllIsShown) SetAlpha(size_ < 1 ? 1 : 0);
  // The thumb moves in the room it leaves: value 0.5 and size 0.2 put it from 0.4 to 0.6.
  const float before = Value() * (1 - size_);
  const float start = IsInverted() ? 1 - before - size_ : before;
  foreground->SetDrawnPart(IsVertical() ? Rect{0, start, 1, size_} : Rect{start, 0, size_, 1});
}

void ScrollBar::SetFromFinger(float part) {
  // The finger holds the middle of what is shown.
  if (size_ < 1) SetValue((part - size_ * 0.5f) / (1 - size_));
}

void ScrollBar::Register() {
  Registry::Class<ScrollBar, Slider>("ScrollBar")
      .ForScripts()
      .Fields<&ScrollBar::hidesWhenAllIsShown>()
      .Property<&ScrollBar::Size, &ScrollBar::SetSize>("size");
}

}  // namespace engine
