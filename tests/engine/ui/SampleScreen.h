/*
 * Builds a small scene with a camera, a panel and a painted atlas, and renders it into memory so
 * that tests can read pixels. The members create the scene in the order of their declaration, then
 * the constructor sets up screen and canvas. Tests add widgets below main and call Shown, which
 * runs a frame and gives the image. The scene owns the objects; the fixture only refers to them.
 */
#pragma once

#include <gtest/gtest.h>

#include "engine/draw/ImageRenderer.h"
#include "engine/draw/Screen.h"
#include "engine/frame/Frame.h"
#include "engine/scene/Scenes.h"
#include "engine/screen/Camera.h"
#include "engine/screen/ScreenRoot.h"
#include "engine/ui/Atlas.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"
#include "tests/engine/draw/SavePicture.h"

namespace engine {

// A screen of 640 by 1136 pixels, one for each unit, with a camera and a panel, drawn into an
// image.
class SampleScreen : public testing::Test {
 protected:
  SampleScreen() {
    Screen::SetSize(640, 1136);
    Canvas::Start(std::make_unique<ImageRenderer>());
    Canvas::SetBackground({40, 50, 60, 255});
  }
  ~SampleScreen() override {
    // The objects go while the canvas is still running.
    Frame::RemoveServices();
    Scenes::Clear();
    Canvas::Stop();
  }

  static Camera& AddCamera(SceneObject* root) {
    Camera& camera = SceneObject::Create("Camera", root)->Add<Camera>();
    camera.isForWidgets = true;
    return camera;
  }

  // Three pictures of 40 by 40: "red" with a light upper left corner, "green", and "frame", whose
  // border is 10 wide.
  Atlas& AddAtlas() {
    Image image(128, 64);
    const auto paint = [&](int x, int y, int width, int height, Colour32 colour) {
      image.Put(x, y, Image(width, height, colour));
    };
    paint(0, 0, 40, 40, {200, 40, 40, 255});
    // Painted over the red, so that a turned or mirrored picture can be told from an upright one.
    paint(0, 0, 10, 10, {255, 220, 180, 255});
    paint(40, 0, 40, 40, {40, 160, 60, 255});
    paint(80, 0, 40, 40, {90, 60, 30, 255});
    paint(90, 10, 20, 20, {230, 210, 170, 255});
    Atlas& atlas = SceneObject::Create("Atlas")->Add<Atlas>();
    atlas.SetTexture(std::make_shared<Texture>(std::move(image)));
    // Name, left, top, width and height, followed for "frame" by its four borders.
    atlas.SetSprites({{"red", 0, 0, 40, 40},
                      {"green", 40, 0, 40, 40},
                      {"frame", 80, 0, 40, 40, 10, 10, 10, 10}});
    return atlas;
  }

  Sprite& AddSprite(SceneObject* parent, const std::string& picture, Vector3 position, int width,
                    int height) {
    SceneObject* object = SceneObject::Create("Sprite", parent);
    object->SetLocalPosition(position);
    Sprite& sprite = object->Add<Sprite>();
    sprite.SetAtlas(&atlas);
    sprite.SetSpriteName(picture);
    sprite.SetSize(width, height);
    return sprite;
  }

  static const Image& Shown() {
    Frame::Run(1.0 / 60);
    // The cast holds because the constructor started the canvas with this renderer. A later frame
    // changes the image behind the reference, so copy it to compare two frames.
    return static_cast<ImageRenderer*>(Canvas::GetRenderer())->Picture();
  }

  // Each member uses ones declared above it, so their order must stay.
  SceneObject* root = SceneObject::Create("UI Root");
  ScreenRoot& screenRoot = root->Add<ScreenRoot>();
  Camera& camera = AddCamera(root);
  SceneObject* main = SceneObject::Create("Panel", root);
  Panel& panel = main->Add<Panel>();
  Atlas& atlas = AddAtlas();
};

}  // namespace engine
