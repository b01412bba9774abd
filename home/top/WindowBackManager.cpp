/*
 * Hands both fades to the window manager as a change of background, and keeps no state about which
 * of them came last.
 */
#include "home/top/WindowBackManager.h"

#include "engine/object/Registry.h"
#include "services/screens/WindowManager.h"

void WindowBackManager::StartFadeIn() { WindowManager::ChangeBackground("home"); }
void WindowBackManager::StartFadeOut() { WindowManager::ChangeBackground(""); }

void WindowBackManager::Register() {
  engine::Registry::Class<WindowBackManager, engine::Component>("WindowBackManager")
      .Operations<&WindowBackManager::StartFadeIn, &WindowBackManager::StartFadeOut>();
}
