/*
 * Puts a frame rate display under its own object, by way of Enable, which OnStart ties to the
 * setting and which is also registered as an operation.
 */
#include "services/developer/FPSDebugManager.h"

#include "engine/draw/Screen.h"
#include "engine/layout/Copy.h"
#include "engine/object/Registry.h"
#include "engine/screen/FrameRateDisplay.h"
#include "foundation/Configure.h"

void FPSDebugManager::OnStart() {
  Configure::Condition("ShowFPS", [this] { Enable(); });
}

void FPSDebugManager::Enable() {
  // Removes the earlier display, so that repeated calls do not pile them up.
  for (engine::SceneObject* child : Owner().Children()) child->Destroy();
  engine::SceneObject& display = engine::Copy(*advancedFpsCounter, &Owner());
  // Scales with the window: 1920 pixels give size 48.
  display.GetOrAdd<engine::FrameRateDisplay>().fontSize = engine::Screen::Width() / 40;
}

void FPSDebugManager::Register() {
  engine::Registry::Class<FPSDebugManager, engine::Component>("FPSDebugManager")
      .Fields<&FPSDebugManager::advancedFpsCounter>()
      .Operations<&FPSDebugManager::Enable>();
}
