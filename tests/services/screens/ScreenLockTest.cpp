/*
 * Checks that a locked screen keeps taps from a button below it, and who hears the tap instead.
 * The fixture's button and the options of the locks write into one list, which each tap empties
 * first, so a result holds what this tap has caused. Locks are counted, while the option that
 * answers taps is a single one.
 */
#include "engine/input/Input.h"
#include "engine/ui/BoxCollider.h"
#include "engine/ui/Button.h"
#include "foundation/ObservableExtension.h"
#include "tests/services/screens/SampleFrames.h"

using engine::Input;
using engine::SceneObject;
using testing::ElementsAre;

namespace {

class ScreenLock : public SampleFrames {
 protected:
  ScreenLock() {
    SceneObject* object = SceneObject::Create("Button", manager->rootWindow.Get());
    object->Add<engine::BoxCollider>();
    object->Add<engine::Button>().clicked.Add([this] { heard.push_back("button"); });
    Run(0);
  }

  std::vector<std::string> Tap() {
    for (int i = 0; i < 11; ++i) Run(0.1);  // to see what has changed
    return TapAtOnce();
  }
  // Taps without the wait of over a second in Tap, for checks on what holds right after an unlock.
  std::vector<std::string> TapAtOnce() {
    heard.clear();
    Input::Press({320, 568});
    Run(0);
    Input::Release();
    Run(0);
    return heard;
  }
  std::shared_ptr<WindowManager::LockScreenOption> Option(const char* name) {
    const auto option = std::make_shared<WindowManager::LockScreenOption>();
    option->OnClick = [=, this] { heard.push_back(std::string(name) + " click"); };
    option->OnUnlock = [=, this] { heard.push_back(std::string(name) + " unlock"); };
    return option;
  }

  std::vector<std::string> heard;
};

TEST_F(ScreenLock, KeepsTouchesAwayUntilTheLastUnlock) {
  EXPECT_THAT(Tap(), ElementsAre("button"));
  WindowManager::LockScreen(Option("first"));
  EXPECT_THAT(Tap(), ElementsAre("first click"));
  // The second option takes the place of the first, which is not told. One unlock ends the second
  // option but leaves one of two locks, and the first option does not come back, so the next tap
  // is silent.
  WindowManager::LockScreen(Option("second"));
  WindowManager::UnlockScreen();
  EXPECT_THAT(heard, ElementsAre("first click", "second unlock"));
  EXPECT_TRUE(WindowManager::IsScreenLocked());
  EXPECT_THAT(Tap(), ElementsAre());
  WindowManager::UnlockScreen();
  EXPECT_THAT(Tap(), ElementsAre("button"));

  // Who taps on it means what he sees below, which answers at once, unless the lock itself answers.
  for (const auto& option : {Option("third"), {}}) {
    WindowManager::LockScreen(option);
    Tap();
    WindowManager::UnlockScreen();
    // The "third unlock" written by the unlock does not count, since the list is emptied before
    // the tap.
    EXPECT_EQ(TapAtOnce().size(), option ? 0u : 1u);
  }

  // One unlock too many does not spoil the next lock.
  WindowManager::UnlockScreen();
  WindowManager::LockScreen();
  // A count that had gone down to -1 would now be 0 and read as unlocked.
  EXPECT_TRUE(WindowManager::IsScreenLocked());
  EXPECT_THAT(Tap(), ElementsAre());
}

TEST_F(ScreenLock, ATapCanEndTheOptionButNotTheLock) {
  const auto option = Option("tapped");
  option->UnlockOnTap = true;
  WindowManager::LockScreen(option);
  EXPECT_THAT(Tap(), ElementsAre("tapped click", "tapped unlock"));
  EXPECT_TRUE(WindowManager::IsScreenLocked());
  EXPECT_THAT(Tap(), ElementsAre());

  // What an unlock starts may lock the screen for itself.
  const auto next = Option("next");
  const auto last = std::make_shared<WindowManager::LockScreenOption>();
  last->OnUnlock = [=] { WindowManager::LockScreen(next); };
  WindowManager::LockScreen(last);
  // The new lock is made while the old one is being taken off, so the unlock must not clear the
  // option afterwards.
  WindowManager::UnlockScreen();
  EXPECT_THAT(Tap(), ElementsAre("next click"));
}

TEST_F(ScreenLock, LastsAsLongAsAStream) {
  const engine::Subject<int> work;
  ObservableExtension::ScreenLock(work.AsStream()).Subscribe();
  EXPECT_TRUE(WindowManager::IsScreenLocked());
  work.Complete();
  EXPECT_FALSE(WindowManager::IsScreenLocked());

  // One that outlives its scene leaves the next one alone.
  const engine::Subject<int> longWork;
  ObservableExtension::ScreenLock(longWork.AsStream()).Subscribe();
  engine::Scenes::Reload();
  Run(0.1);
  EXPECT_FALSE(WindowManager::IsScreenLocked());
  WindowManager::LockScreen();
  // The stream took its lock in the scene before the reload; its end must not take off the lock
  // made since.
  longWork.Complete();
  EXPECT_TRUE(WindowManager::IsScreenLocked());
}

}  // namespace
