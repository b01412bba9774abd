#pragma once

#include "engine/ui/Current.h"
#include "engine/ui/TouchTarget.h"
#include "engine/ui/Widget.h"

namespace engine {

// A switch. Those of a group (a number above 0) allow one choice: the others go off, and say so,
// before the chosen one reports on. Handlers can ask Toggle::GetCurrent() which toggle it was.
class Toggle : public Component, public TouchTarget, public Current<Toggle> {
 public:
  Toggle();
  ~Toggle() override;

  int group = 0;
  bool canBeNone = false;  // a click turns the chosen one of a group off
  Ref<Widget> mark;        // shown while it is on
  Handlers changed;

  bool Value() const { return value_; }
  // Calls the handlers when the value changes.
  void SetValue(bool value);

  void OnAwake() override { Show(); }
  void OnClick() override;

  static void Register();

 private:
  void Show();

  bool value_ = false;
};

}  // namespace engine
