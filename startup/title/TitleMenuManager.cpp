/*
 * Backs the window of the title's menu. One button asks first and then empties the content store
 * and reboots the game; the other pushes the frame that confirms moving an account.
 */
#include "startup/title/TitleMenuManager.h"

#include "contentstore/Cfs.h"
#include "engine/frame/Schedule.h"
#include "engine/object/Registry.h"
#include "masterdata/formats/StringManager.h"
#include "services/dialogs/MessageBox.h"
#include "startup/flow/SceneChanger.h"

void TitleMenuManager::ClearCache() {
  _G::Cfs->ClearCache();
  // The lock covers the second before the reboot, so the player cannot go on with the content just
  // cleared; it is lifted right before the scene changes.
  WindowManager::LockScreen();
  engine::Schedule::CallUnscaled(1, [] {
    WindowManager::UnlockScreen();
    SceneChanger::Instance()->Reboot();
  });
}

engine::Stream<engine::Unit> TitleMenuManager::OnFrameStart(std::shared_ptr<FrameOption> opt) {
  opt->Background = "home";
  opt->BackgroundColor = {0.5f, 0.5f, 0.5f, 1};
  opt->HeaderTitle = StringManager::T("System:TITLE_MENU");
  return engine::Done();
}

void TitleMenuManager::OnClearCacheClick() {
  MessageBox::Ask("System:TILE_MENU_CLEAR_CACHE_CONFIRM", ClearCache);
}

void TitleMenuManager::OnMovingClick() { WindowManager::PushFrame("MovingConfirm").Subscribe(); }

void TitleMenuManager::Register() {
  engine::Registry::Class<TitleMenuManager, FrameWindowBase>("TitleMenuManager")
      .Operations<&TitleMenuManager::OnClearCacheClick, &TitleMenuManager::OnMovingClick>();
}
