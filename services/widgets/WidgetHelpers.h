#pragma once

// Components of a few lines each, which only layouts use.

#include <string>
#include <vector>

#include "engine/object/SceneObject.h"

namespace engine {
class FigureQueue;
class Label;
class SpriteAnimation;
}  // namespace engine

// Keeps the figures of its object right over the panel of the same object.
class Qwid_RenderQueueManager : public engine::Component {
 public:
  void OnAwake() override;
  void OnFrame() override;

 private:
  engine::Ref<engine::FigureQueue> ssdm;
};

// Plays the tween of its object from the start whenever the object is shown.
class QwidTweenRestart : public engine::Component {
 public:
  void OnEnable() override;
};

// Makes a screen root as high as the screen is when it is `manualWidth` wide, and at least half as
// high again as `manualHeight`.
class QwidUtilScalableUIRoot : public engine::Component {
 public:
  int manualWidth = 1280;
  int manualHeight = 720;

  void OnAwake() override { OnFrame(); }
  void OnFrame() override;
};

// These two are for the events of clips.
class ResetQwidAnimation : public engine::Component {
 public:
  std::vector<engine::Ref<engine::SpriteAnimation>> spriteAnimations;

  void ResetAnimations();
};

class SetNextButton : public engine::Component {
 public:
  void MySetActive() { Owner().SetActive(true); }
};

// Only keeps its settings.
class DispChildCount : public engine::Component {
 public:
  engine::Ref<engine::Label> labelCount;
  std::string prefix;
};

void RegisterWidgetHelpers();
