/*
 * Decides what a press of the back key does: it calls the handler that was pushed last, or lets
 * the scene react. Push and Pop keep two lists, the stack of handlers and opened_, which also
 * records what opens while a tutorial runs. OnFrame measures how long the key is held and acts on
 * its release, where OnKeyReleased chooses between CallTop and GoBackInScene. Handlers are
 * expected to pop themselves; CallTop removes one that fails before it does.
 */
#include "services/dialogs/AndroidBackKeyManager.h"

#include <algorithm>
#include <utility>

#include "engine/device/Devices.h"
#include "engine/frame/Callback.h"
#include "engine/input/Input.h"
#include "engine/object/Calls.h"
#include "engine/object/Registry.h"
#include "engine/system/Clock.h"
#include "foundation/Configure.h"
#include "foundation/locale/pqLang.h"
#include "foundation/scene/SceneNames.h"
#include "masterdata/TavrolinUtil.h"
#include "masterdata/formats/StringManager.h"
#include "services/dialogs/CommonDialog.h"
#include "services/ports/DungeonController.h"
#include "services/ports/HomeController.h"
#include "services/ports/StaminaNotice.h"
#include "services/ports/TutorialState.h"
#include "services/screens/WindowManager.h"

namespace {

constexpr auto kBackKey = engine::Key::Escape;
constexpr float kLongPress = 1;  // second

// In a dungeon its own ExitApplication runs and the stamina notice is not considered. Elsewhere
// the notice is set if CheckNotification agrees. Quit comes last in both cases.
void LeaveGame() {
  StaminaNotice& stamina = Port<StaminaNotice>::Get();
  if (DungeonController* dungeon = Port<DungeonController>::Find()) {
    dungeon->ExitApplication();
  } else if (stamina.CheckNotification()) {
    stamina.SetNotification();
  }
  engine::Devices::Get().app->Quit();
}

void AskToLeave() {
  // The back key answers this question with 1, so pressing it twice does not leave the game.
  const auto answered = [](int answer) {
    if (answer == 0) LeaveGame();
  };
  CommonDialog::Instance().Open2(pqLang::T("終了確認"), pqLang::T("アプリを終了しますか？"),
                                 answered, StringManager::TextOr("System:YES", "はい"),
                                 StringManager::TextOr("System:NO", "いいえ"));
}

// Each press closes one window frame, and the item menu opens only when none is left. After a game
// over the key does nothing here.
void GoBackInDungeon() {
  DungeonController* dungeon = Port<DungeonController>::Find();
  if (WindowManager::HasFrame()) {
    WindowManager::PopFrame();
  } else if (dungeon && !dungeon->IsGameOver()) {
    dungeon->OpenItemMenu(Configure::GetBool("Resume.Game.OpenMenu"));
  }
}

void GoBackInScene() {
  HomeController* home = Port<HomeController>::Find();
  if (home && home->IsButtonBack()) {
    home->OnBackButton();
  } else if (TavrolinUtil::GetSceneName() == scenes::kDungeon) {
    GoBackInDungeon();
  } else {
    AskToLeave();
  }
}

}  // namespace

void AndroidBackKeyManager::Push(engine::SceneObject& obj, std::string apiName) {
  // During a tutorial only opened_ grows: HasSomethingToClose still sees the window, but the
  // tutorial's own handlers stay in front.
  if (!TutorialState::isTutorial) return PushForce(obj, std::move(apiName));
  if (AndroidBackKeyManager* manager = Instance()) manager->opened_.emplace_back(&obj);
}

void AndroidBackKeyManager::Pop(const engine::SceneObject& obj) {
  if (!TutorialState::isTutorial) return PopForce(obj);
  if (AndroidBackKeyManager* manager = Instance()) manager->Forget(obj);
}

// An object pushed twice has two entries in both lists and needs two pops.
void AndroidBackKeyManager::PushForce(engine::SceneObject& obj, std::string apiName) {
  if (AndroidBackKeyManager* manager = Instance()) {
    manager->notifyObjectStack.push_back({&obj, std::move(apiName)});
    manager->opened_.emplace_back(&obj);
  }
}

void AndroidBackKeyManager::PopForce(const engine::SceneObject& obj) {
  AndroidBackKeyManager* manager = Instance();
  if (!manager) return;
  manager->Forget(obj);
  auto& stack = manager->notifyObjectStack;
  const auto own = std::find_if(stack.rbegin(), stack.rend(),
                                [&](const NotifyObject& entry) { return entry.obj == &obj; });
  // A reverse iterator's base() is one place further on, so the step with std::next is needed to
  // erase the match itself. With the match at index 1 of 3, own.base() is at index 2 and
  // std::next(own).base() at 1.
  if (own != stack.rend()) stack.erase(std::next(own).base());
}

void AndroidBackKeyManager::Forget(const engine::SceneObject& obj) {
  const auto own = std::ranges::find(opened_, &obj, &engine::Ref<engine::SceneObject>::Get);
  if (own != opened_.end()) opened_.erase(own);
}

void AndroidBackKeyManager::Clear() {
  if (AndroidBackKeyManager* manager = Instance()) manager->ClearStack();
}

// Being pushed is not enough: entries whose object is gone or not shown do not count.
bool AndroidBackKeyManager::HasSomethingToClose() {
  const AndroidBackKeyManager* manager = Instance();
  const auto isShown = [](const auto& window) { return window && window->IsShown(); };
  return manager && std::ranges::any_of(manager->opened_, isShown);
}

void AndroidBackKeyManager::OnFrame() {
  if (engine::Input::IsKeyDown(kBackKey)) {
    // The frame of the press counts as 0 seconds. The value is kept after the release, until the
    // next press.
    downTime = 0;
  } else if (engine::Input::IsKeyHeld(kBackKey)) {
    downTime += engine::Clock::DeltaTime();
  }
  if (engine::Input::IsKeyUp(kBackKey)) OnKeyReleased();
}

// The server's messages come to those who wait for it, and who waits holds the screen locked.
bool AndroidBackKeyManager::IsMessageInFront() const {
  // IsShown has to be asked first, since Instance() would create a dialog where there is none.
  return CommonDialog::IsShown() && !notifyObjectStack.empty() &&
         notifyObjectStack.back().obj == &CommonDialog::Instance().Owner();
}

void AndroidBackKeyManager::OnKeyReleased() {
  // A message is never passed over: who opened it may wait for its answer.
  const bool isForMessage = IsMessageInFront();
  // Released after 0.4 seconds, the key calls the top handler; after 1.5 seconds it goes to the
  // scene, unless a message is in front. Exactly 1 second still counts as short.
  const bool isForHandler = isForMessage || (!notifyObjectStack.empty() && downTime <= kLongPress);
  if (TutorialState::isTutorial) {
    // Without a handler the key does nothing during a tutorial; the scene is not asked.
    if (isForHandler) CallTop();
  } else if (isForMessage || !WindowManager::IsScreenLocked()) {
    isForHandler ? CallTop() : GoBackInScene();
  }
}

// What the handler calls pops it. One that cannot be called, or fails before that, goes at once, so
// that the key does not stay without effect.
void AndroidBackKeyManager::CallTop() {
  // A copy, because the handler usually pops this very entry, and a reference into the vector
  // would then be left dangling.
  const NotifyObject top = notifyObjectStack.back();
  const size_t count = notifyObjectStack.size();
  const bool isDone = top.obj && engine::Guarded(top.message, top.obj.Get(),
                                                 [&] { engine::Send(*top.obj, top.message); });
  // After a failure the size tells whether the entry is still there. If it went from 3 to 2, the
  // handler had already popped itself, and another pop would take somebody else's.
  if (isDone || notifyObjectStack.size() != count) return;
  notifyObjectStack.pop_back();
  if (top.obj) Forget(*top.obj);
}

void AndroidBackKeyManager::Register() {
  engine::Registry::Class<AndroidBackKeyManager, engine::Component>("AndroidBackKeyManager")
      .ForScripts()
      .Operations<&AndroidBackKeyManager::HasSomethingToClose>();
}
