#pragma once

#include "engine/ui/Slider.h"

namespace engine {

// Shows which part of a scroll view's content is in its window. Moving it, by code or with the
// finger, scrolls the view that names it.
class ScrollBar : public Slider {
 public:
  ScrollBar() { TakeValue(0); }

  bool hidesWhenAllIsShown = false;

  float Size() const { return size_; }  // of the part that is shown, 0 to 1
  void SetSize(float size);
  // The view has scrolled.
  void Follow(float value, float size);

  void ForceUpdate() override;

  static void Register();

 protected:
  void SetFromFinger(float part) override;

 private:
  float size_ = 1;
};

}  // namespace engine
