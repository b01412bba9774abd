/*
 * Checks the shape of the screen on each frame and, only when it no longer fits the mode, rescales
 * the panels and tells the touch controls.
 */
#include "startup/flow/ScreenManager.h"

#include "engine/draw/Screen.h"
#include "engine/object/Registry.h"

using engine::Screen;

// A square screen starts as landscape.
void ScreenManager::OnStart() { SetPortraitMode(Screen::Width() < Screen::Height()); }

// A square screen keeps its mode.
void ScreenManager::OnFrame() {
  const bool isPortrait = screenMode == 1;
  const int along = isPortrait ? Screen::Height() : Screen::Width();
  const int across = isPortrait ? Screen::Width() : Screen::Height();
  // In portrait mode a screen of 1920 by 1080 has 1080 along and 1920 across, so the mode flips to
  // landscape.
  if (along < across) SetPortraitMode(!isPortrait);
}

void ScreenManager::SetPortraitMode(bool isPortrait) {
  screenMode = isPortrait ? 1 : 0;
  if (auto* controls = uiController ? uiController->Get<ScreenModeControls>() : nullptr) {
    isPortrait ? controls->SetPortraitMode() : controls->SetLandscapeMode();
  }
  const engine::Vector3 normal{1, 1, 1};
  for (const auto& panel : {dialogPanel, gameOverPanel, statusObject, messageWindow}) {
    // Scales are set, not multiplied, so repeated turns do not add up; landscape is 1 whatever the
    // scene had.
    if (panel) panel->SetLocalScale(isPortrait ? portraitUIScale : normal);
  }
  for (const auto& panel : {fairyPanel, vornListPanel}) {
    if (panel) panel->SetLocalScale(isPortrait ? portraitFairyScale : normal);
  }
}

void ScreenManager::Register() {
  engine::Registry::Class<ScreenManager, engine::Component>("ScreenManager")
      .Fields<&ScreenManager::dialogPanel, &ScreenManager::gameOverPanel,
              &ScreenManager::fairyPanel, &ScreenManager::vornListPanel,
              &ScreenManager::statusObject, &ScreenManager::messageWindow,
              &ScreenManager::uiController, &ScreenManager::portraitUIScale,
              &ScreenManager::portraitFairyScale>();
}
