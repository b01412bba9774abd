#pragma once

#include "engine/ui/ProgressBar.h"
#include "engine/ui/TouchTarget.h"

namespace engine {

// A progress bar that the finger sets. The collider is that of its object.
class Slider : public ProgressBar, public TouchTarget {
 public:
  Ref<SceneObject> thumb;  // stands at the value

  void ForceUpdate() override;
  void OnPress(const Touch& touch) override { SetFrom(touch); }
  void OnDrag(const Touch& touch) override { SetFrom(touch); }

  static void Register();

 protected:
  // What the finger points at, as a part of the background's length.
  virtual void SetFromFinger(float part) { SetValue(part); }

 private:
  void SetFrom(const Touch& touch);
  const Widget* Track() const;
};

}  // namespace engine
