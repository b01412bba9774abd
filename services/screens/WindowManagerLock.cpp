// Keeps touches from the screen while frames change, templates load or a screen plays an animation.

#include <utility>

#include "engine/system/Log.h"
#include "engine/ui/BoxCollider.h"
#include "engine/ui/Button.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Widget.h"
#include "services/screens/WindowManager.h"

using engine::SceneObject;

namespace {

constexpr int kLockDepth = 10000;  // over all panels

SceneObject* CreateLocker(SceneObject& manager) {
  SceneObject* locker = SceneObject::Create("ScreenLocker", &manager, false);
  locker->Add<engine::Panel>().SetDepth(kLockDepth);
  SceneObject* catcher = SceneObject::Create("Catcher", locker);
  catcher->Add<engine::Widget>();
  catcher->Add<engine::BoxCollider>().size = {9999, 9999, 0};
  catcher->Add<engine::Button>().clicked.bindings.push_back({&manager, "OnLockScreenClick", {}});
  return locker;
}

// Whoever taps on a lock means what lies below, but one that answers is meant itself.
void Aim(const SceneObject& locker, const WindowManager::LockScreenOption& option) {
  locker.GetInChildren<engine::BoxCollider>(true)->isLock = !option.OnClick;
}

}  // namespace

void WindowManager::LockScreen(std::shared_ptr<LockScreenOption> opt) {
  if (WindowManager* manager = Instance()) manager->DoLockScreen(std::move(opt));
}

void WindowManager::UnlockScreen() {
  if (WindowManager* manager = Instance()) manager->DoUnlockScreen();
}

bool WindowManager::IsScreenLocked() {
  const WindowManager* manager = Instance();
  return manager && manager->screenLockCount > 0;
}

void WindowManager::DoLockScreen(std::shared_ptr<LockScreenOption> opt) {
  lockScreenOption = opt ? std::move(opt) : std::make_shared<LockScreenOption>();
  if (!screenLocker) screenLocker = CreateLocker(Owner());
  Aim(*screenLocker, *lockScreenOption);
  if (screenLockCount++ == 0) screenLocker->SetActive(true);
}

void WindowManager::DoUnlockScreen() {
  if (screenLockCount > 0) {
    --screenLockCount;
  } else {
    engine::Log::Warning("Too many unlock screen!");
  }
  if (screenLockCount == 0 && screenLocker) screenLocker->SetActive(false);
  EndLockOption();
}

void WindowManager::OnLockScreenClick() {
  // Kept, since the action may replace the option.
  if (const auto option = lockScreenOption; option->OnClick) option->OnClick();
  if (lockScreenOption->UnlockOnTap) EndLockOption();
}

// The action may lock the screen anew, with an option of its own.
void WindowManager::EndLockOption() {
  const auto ended = std::exchange(lockScreenOption, std::make_shared<LockScreenOption>());
  if (screenLocker) Aim(*screenLocker, *lockScreenOption);
  if (ended->OnUnlock) ended->OnUnlock();
}
