#pragma once

#include "engine/ui/ProgressBar.h"

namespace engine {
class Camera;
}

// Shows two values before one background, such as an experience before and after a merge.
class UITripleProgressBar : public engine::ProgressBar {
 public:
  using WidgetRef = engine::Ref<engine::Widget>;

  WidgetRef foregroundWidget2;
  engine::Handlers onChange;  // kept for its owner: the bar never calls them

  // Another widget is drawn with the next frame.
  WidgetRef ForegroundWidget() const { return foreground; }
  void SetForegroundWidget(WidgetRef widget) { Replace(foreground, widget); }
  WidgetRef ForegroundWidget2() const { return foregroundWidget2; }
  void SetForegroundWidget2(WidgetRef widget) { Replace(foregroundWidget2, widget); }
  WidgetRef BackgroundWidget() const { return background; }
  void SetBackgroundWidget(WidgetRef widget) { Replace(background, widget); }

  engine::Ref<engine::SceneObject> cachedTransform() const { return &Owner(); }
  engine::Ref<engine::Camera> cachedCamera();  // the one that draws the bar's layer

  // As Value() is for the first foreground.
  float Value2() const;
  void SetValue2(float value);

  // Of all three widgets.
  float Alpha() const;
  void SetAlpha(float alpha);

  void OnStart() override;
  void OnFrame() override;
  void ForceUpdate() override;

  static void Register();

 private:
  void Replace(WidgetRef& place, const WidgetRef& widget);

  float value2_ = 1;
  bool isDirty_ = false;
  engine::Ref<engine::Camera> camera_;
};
