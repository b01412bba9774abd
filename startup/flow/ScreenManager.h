#pragma once

#include "engine/object/SceneObject.h"

// The touch controls of the dungeon, which follow the shape of the screen. A component of the
// object that ScreenManager knows as its uiController implements it.
class ScreenModeControls {
 public:
  virtual ~ScreenModeControls() = default;
  virtual void SetPortraitMode() = 0;
  virtual void SetLandscapeMode() = 0;
};

// Makes the dungeon's panels fit when the screen is turned. All objects are set in the scene, and
// each can be missing.
class ScreenManager : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> dialogPanel, gameOverPanel, fairyPanel, vornListPanel,
      statusObject, messageWindow, uiController;
  engine::Vector3 portraitUIScale{1, 1, 1};
  engine::Vector3 portraitFairyScale{1, 1, 1};  // of the fairy and the list of vorns
  int screenMode = 0;                           // 0: landscape, 1: portrait

  void OnStart() override;
  void OnFrame() override;

  static void Register();

 private:
  void SetPortraitMode(bool isPortrait);
};
