/*
 * Checks how a scene follows the shape of the screen, and how a program leaves its first scene.
 * Two tests set a screen size, run a frame and read the scales and modes that result; the third
 * feeds scenes from a lambda and records the names entered.
 */
#include <gmock/gmock.h>

#include "engine/draw/Screen.h"
#include "engine/frame/Frame.h"
#include "engine/scene/Scenes.h"
#include "startup/flow/SceneInitJumper.h"
#include "startup/flow/ScreenManager.h"
#include "startup/flow/ScreenSizeAdjust.h"

using engine::Frame;
using engine::SceneObject;
using engine::Vector3;
using testing::ElementsAre;

namespace {

class Controls : public engine::Component, public ScreenModeControls {
 public:
  // Static, so the test reads the calls without holding the component; nothing empties it.
  static inline std::vector<std::string> modes;
  void SetPortraitMode() override { modes.push_back("portrait"); }
  void SetLandscapeMode() override { modes.push_back("landscape"); }
};

TEST(ScreenShape, PanelsAndControlsFollowWhenTheScreenIsTurned) {
  auto& manager = SceneObject::Create("Screen")->Add<ScreenManager>();
  manager.dialogPanel = SceneObject::Create("Dialogs");
  manager.fairyPanel = SceneObject::Create("Fairy");
  manager.uiController = SceneObject::Create("Controls");
  manager.uiController->Add<Controls>();
  manager.portraitUIScale = {2, 2, 1};
  manager.portraitFairyScale = {3, 3, 1};
  // The order of the rows matters: a square screen keeps the mode before it, so 800 x 800 gives 1
  // after 640 x 1136 but 0 after 1136 x 640.
  const struct {
    int width, height, mode;
    float dialogs, fairy;
  } cases[] = {
      {640, 1136, 1, 2, 3}, {800, 800, 1, 2, 3}, {1136, 640, 0, 1, 1}, {800, 800, 0, 1, 1}};
  for (const auto& screen : cases) {
    engine::Screen::SetSize(screen.width, screen.height);
    Frame::Run(0.1);
    EXPECT_EQ(manager.screenMode, screen.mode) << screen.width;
    EXPECT_EQ(manager.dialogPanel->LocalScale(), (Vector3{screen.dialogs, screen.dialogs, 1}));
    EXPECT_EQ(manager.fairyPanel->LocalScale(), (Vector3{screen.fairy, screen.fairy, 1}));
  }
  // Four sizes make two calls, since a size that leaves the mode unchanged does not reach the
  // controls.
  EXPECT_THAT(Controls::modes, ElementsAre("portrait", "landscape"));
}

TEST(ScreenShape, WideScreensEnlargeWhatAsksForIt) {
  const auto scaleOn = [](int width, int height) {
    engine::Screen::SetSize(width, height);
    SceneObject* object = SceneObject::Create("Frame");
    object->Add<ScreenSizeAdjust>();
    Frame::Run(0.1);
    return object->LocalScale();
  };
  EXPECT_EQ(scaleOn(768, 1024), (Vector3{1, 1, 1}));
  EXPECT_EQ(scaleOn(1024, 768), (Vector3{1.06f, 1.06f, 1}));
}

TEST(ScreenShape, OnlyTheFirstJumperOfAProgramJumps) {
  std::vector<std::string> entered;
  engine::Scenes::SetSource([&](const std::string& name) {
    entered.push_back(name);
    // Created inactive so that SceneName is set before the jumper wakes.
    SceneObject* object = SceneObject::Create("Jumper", nullptr, false);
    object->Add<SceneInitJumper>().SceneName = "Next to " + name;
    object->SetActive(true);
  });
  engine::Scenes::LoadAtOnce("01_Title");
  Frame::Run(0.1, 5);
  // The second scene has a jumper too, yet "Next to Next to 01_Title" is not entered.
  EXPECT_THAT(entered, ElementsAre("01_Title", "Next to 01_Title"));
  // The source refers to the local list, so it must go before the list does.
  engine::Scenes::SetSource(nullptr);
}

}  // namespace
