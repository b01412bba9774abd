#pragma once

// Clips drive plain numbers and colours. Each of these has such a field, and hands its value on to
// the widget of its object in every frame. Without that widget it does nothing.

#include <string>

#include "engine/object/SceneObject.h"

namespace engine {
class Picture;
class Sprite;
class Widget;
}  // namespace engine

class QwidSpriteSizeWrapper : public engine::Component {
 public:
  float width = 0, height = 0;

  void OnAwake() override;
  void OnFrame() override;

 private:
  engine::Ref<engine::Widget> mWidget;
};

class QwidColorWrapper : public engine::Component {
 public:
  engine::Colour color;

  void OnAwake() override;
  void OnFrame() override;

 private:
  engine::Ref<engine::Widget> mWidget;
};

// The flash colour of a sprite's atlas, and so of all its sprites. The depth alternates as that of
// a TransparentColoredEx does.
class WhiteColorWrapper : public engine::Component {
 public:
  engine::Colour color;

  void OnStart() override;
  void OnFrame() override;

 private:
  engine::Ref<engine::Sprite> sprite;
  int org_depth = 0;
  bool flip = true;
};

// The flash colour of a picture.
class WhiteColorTextureWrapper : public engine::Component {
 public:
  bool isActive = true;
  engine::Colour color;

  void OnStart() override;
  void OnLateFrame() override;

 private:
  engine::Ref<engine::Picture> texture;
};

// Shows the sprite with the prefix and the whole part of the number: "effect_dungeon_in07".
class SpriteSetter : public engine::Component {
 public:
  float animationNo = 0;
  std::string namePrefix = "effect_dungeon_in";
  bool isLoop = false;  // layouts may set it; the clip decides

  void OnFrame() override;

 private:
  int now_no = 0;
};

void RegisterClipWrappers();
