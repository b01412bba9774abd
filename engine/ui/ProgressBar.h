#pragma once

// Shows a value from 0 to 1 by the part of its foreground that is drawn. The game derives bars of
// its own from it.

#include "engine/ui/Current.h"
#include "engine/ui/Widget.h"

namespace engine {

class ProgressBar : public Component, public Current<ProgressBar> {
 public:
  enum class Direction { LeftToRight, RightToLeft, BottomToTop, TopToBottom };

  Direction direction = Direction::LeftToRight;
  int numberOfSteps = 0;  // the value moves in that many; below 2: freely
  Ref<Widget> foreground, background;
  Handlers changed;

  float Value() const;  // in steps
  // Calls the handlers when the stepped value changes.
  void SetValue(float value);

  // Of the bar's widgets.
  float Alpha() const;
  void SetAlpha(float alpha);

  void OnStart() override;
  virtual void ForceUpdate();  // draws the value now
  // Shows `value` in a widget: as the fill amount of a filled sprite, else as the part that is
  // drawn.
  void ShowIn(Widget& widget, float value) const;

  static void Register();

 protected:
  bool IsVertical() const { return direction >= Direction::BottomToTop; }
  bool IsInverted() const {
    return direction == Direction::RightToLeft || direction == Direction::TopToBottom;
  }
  void TakeValue(float value) { value_ = value; }  // without telling anybody

 private:
  float value_ = 1;
};

}  // namespace engine
