#pragma once

// Small motions that go on for as long as their object is shown, in game time.

#include "engine/object/SceneObject.h"

namespace engine {
class Picture;
class Sprite;
}  // namespace engine

// Moves the texture of a picture sideways, without end.
class HomeBGUVScroll : public engine::Component {
 public:
  float scrollSpeed = 0;  // widths of the texture per second

  void OnStart() override;
  void OnFrame() override;

 private:
  engine::Ref<engine::Picture> texture;
};

// The same for what is no widget, such as a plain picture.
class CloudScroll : public engine::Component {
 public:
  float speed = 0.1f;
  float current = 0;

  void OnFrame() override;
};

class SpinSprite : public engine::Component {
 public:
  float speedRot = 30;  // degrees per second, clockwise

  void OnFrame() override;
};

// Stretches its object along the way that it moves, the more the faster.
class StretchMover : public engine::Component {
 public:
  float MaxStretch = 5;
  float MinStretch = 0.1f;  // the thinnest that it gets
  float StretchRate = 1;
  float Length = 100;

  void OnEnable() override { first = true; }
  void OnLateFrame() override;

 private:
  engine::Vector3 prevPosition;
  bool first = true;
};

// Lifts a sprite by one depth in every other 30th of a second, so that it flickers with its
// neighbour.
class TransparentColoredEx : public engine::Component {
 public:
  void OnAwake() override;
  void OnFrame() override;

 private:
  engine::Ref<engine::Sprite> sprite;
  int depth = 0;
  bool flip = true;
};

void RegisterSteadyMotions();
