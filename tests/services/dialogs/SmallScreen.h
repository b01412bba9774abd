/*
 * Gives dialog tests a running engine with a small scene, and shuts it down afterwards. The
 * constructor starts the engine before it creates the root, the camera and the back key manager,
 * and derived fixtures use the camera as the parent of their widgets. Tests then alternate input
 * with Step, which runs frames of a fixed length.
 */
#pragma once

#include <string>

#include <gmock/gmock.h>

#include "engine/Engine.h"
#include "engine/frame/Frame.h"
#include "engine/input/Input.h"
#include "engine/scene/Scenes.h"
#include "engine/screen/Camera.h"
#include "engine/screen/ScreenRoot.h"
#include "engine/system/Clock.h"
#include "engine/ui/Button.h"
#include "foundation/locale/pqLang.h"
#include "foundation/locale/pqLocalization.h"
#include "foundation/scene/Util.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/ports/TutorialState.h"
#include "tests/engine/draw/SavePicture.h"
#include "tests/services/screens/GameServices.h"

// A scene with a camera for widgets and a back key, drawn into an image.
class SmallScreen : public testing::Test {
 protected:
  explicit SmallScreen(engine::Engine::Display display = engine::Engine::Display::Image) {
    engine::Engine::Start(display);
    RegisterServicesOnce();
    engine::SceneObject* root = engine::SceneObject::Create("UI Root");
    root->Add<engine::ScreenRoot>();
    camera = engine::SceneObject::Create("Camera", root);
    camera->Add<engine::Camera>().isForWidgets = true;
    backKey =
        &engine::SceneObject::Create("AndroidBackKeyManager", root)->Add<AndroidBackKeyManager>();
  }
  ~SmallScreen() override {
    // These flags are static, so a test that sets them would otherwise change the next one.
    TutorialState::isTutorial = false;
    pqLang::Enable(false);
    engine::Engine::Stop();
  }

  // 1/64 is exact in binary, so 64 frames add up to one second without rounding.
  static void Step(int frames = 1) { engine::Frame::Run(1 / 64.0, frames); }

  static void PressBackKey(int frames = 1) {
    engine::Input::PressKey(engine::Key::Escape);
    Step(frames);
    // The release gets a frame of its own, as some dialogs act on it and not on the press.
    engine::Input::ReleaseKey(engine::Key::Escape);
    Step();
  }

  static void Click(engine::SceneObject& top, const std::string& button) {
    // Calls the handler directly, so it does not matter whether something covers the button. The
    // button must exist under top.
    Util::FindByName<engine::Button>(top, button)->OnClick();
  }

  static void Save(const std::string& name) {
    Step(10);  // all tweens are over
    SavePicture(name, engine::Engine::Picture());
  }

  engine::SceneObject* camera;
  AndroidBackKeyManager* backKey;
};
