/*
 * Presses the back key and checks where it goes: to the handler on top of a stack that windows
 * push and pop, or, when nothing is open, to the home screen, the dungeon's menu or the question
 * whether to leave. The ports and windows write what they were asked to do into one shared list.
 * TakeCalls empties that list as it reads, so each expectation sees only what came since the one
 * before.
 */
#include "engine/object/Registry.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/dialogs/CommonDialog.h"
#include "services/ports/DungeonController.h"
#include "services/ports/HomeController.h"
#include "services/ports/StaminaNotice.h"
#include "services/screens/WindowManager.h"
#include "tests/services/dialogs/SmallScreen.h"
#include "tests/support/Expect.h"
#include "tests/support/RecordedDevices.h"

namespace {

using testing::ElementsAre;

std::vector<std::string> calls;

// What the back key closes.
class Window : public engine::Component {
 public:
  // Takes the window off the stack as well, so that the next press reaches the one behind it.
  void OnClose() {
    calls.push_back("close " + Owner().name);
    AndroidBackKeyManager::Pop(Owner());
  }
  void Fail() { throw engine::Error("broken"); }
};

// Runs before main. The operations are registered because handlers are pushed by name, as texts
// such as "OnClose".
const bool registered = [] {
  engine::Registry::Class<Window, engine::Component>("BackKeyTestWindow")
      .Operations<&Window::OnClose, &Window::Fail>();
  return true;
}();

struct Home : HomeController {
  bool IsButtonBack() override { return hasBackButton; }
  void OnBackButton() override { calls.push_back("home"); }
  bool hasBackButton = true;
};

struct Dungeon : DungeonController {
  bool IsGameOver() override { return isOver; }
  void OpenItemMenu(bool) override { calls.push_back("items"); }
  void ExitApplication() override { calls.push_back("leave"); }
  bool isOver = false;
};

struct Stamina : StaminaNotice {
  bool CheckNotification() override { return true; }
  void SetNotification() override { calls.push_back("stamina"); }
};

class AndroidBackKeyManagerTest : public SmallScreen {
 protected:
  // The list is global and would otherwise carry calls over from the test before.
  AndroidBackKeyManagerTest() { calls.clear(); }

  engine::SceneObject& Open(const char* name, const char* operation = "OnClose") {
    engine::SceneObject* window = engine::SceneObject::Create(name, camera);
    window->Add<Window>();
    AndroidBackKeyManager::Push(*window, operation);
    return *window;
  }

  static std::vector<std::string> TakeCalls() { return std::exchange(calls, {}); }
};

TEST_F(AndroidBackKeyManagerTest, ClosesWhatIsInFront) {
  Home home;
  Port<HomeController> homePort(home);
  Open("list");
  Open("detail");
  PressBackKey(2);
  PressBackKey(65);  // a second and no more
  EXPECT_THAT(TakeCalls(), ElementsAre("close detail", "close list"));
  PressBackKey();
  EXPECT_THAT(TakeCalls(), ElementsAre("home"));
  // Held for more than a second, which is 64 frames, the key goes to the home screen although a
  // window is open, and the window keeps its place on the stack.
  Open("list");
  PressBackKey(67);
  EXPECT_THAT(TakeCalls(), ElementsAre("home"));
  EXPECT_EQ(backKey->notifyObjectStack.size(), 1u);
}

TEST_F(AndroidBackKeyManagerTest, DropsHandlersThatCannotBeCalled) {
  Open("list");
  Open("broken", "Fail");
  // Destroyed without a Pop, so its entry stays on the stack.
  Open("gone").DestroyNow();
  // Each handler that cannot be called uses up one press: this one drops "gone", the next drops
  // "broken" with one error, and only the third closes the list.
  PressBackKey();
  EXPECT_EQ(backKey->notifyObjectStack.size(), 2u);
  ExpectErrors errors;
  PressBackKey();
  EXPECT_EQ(errors.Count(), 1);
  EXPECT_TRUE(TakeCalls().empty());
  PressBackKey();
  EXPECT_THAT(TakeCalls(), ElementsAre("close list"));
}

TEST_F(AndroidBackKeyManagerTest, BelongsToARunningTutorial) {
  Home home;
  Port<HomeController> homePort(home);
  engine::SceneObject& list = Open("list");
  TutorialState::isTutorial = true;
  // During a tutorial Push and Pop change nothing and only the forced forms do, so the stack holds
  // the list twice.
  Open("ignored");
  AndroidBackKeyManager::PushForce(list, "OnClose");
  AndroidBackKeyManager::Pop(list);
  EXPECT_EQ(backKey->notifyObjectStack.size(), 2u);
  AndroidBackKeyManager::PopForce(list);
  AndroidBackKeyManager::PopForce(list);
  // One more than there are entries, which must do no harm. The press that follows does not reach
  // the home screen either, as the tutorial still runs.
  AndroidBackKeyManager::PopForce(list);
  PressBackKey();
  EXPECT_TRUE(TakeCalls().empty());
}

// The hero of a dungeon stands still for as long.
TEST_F(AndroidBackKeyManagerTest, KnowsWhatIsOpenWhetherOrNotATutorialBegan) {
  engine::SceneObject& log = Open("log");
  TutorialState::isTutorial = true;
  engine::SceneObject& help = Open("help");
  // The stack itself would ignore this Pop during a tutorial, but what is open is still counted:
  // log came before the tutorial and help during it, and both must be gone for the answer to be
  // false.
  AndroidBackKeyManager::Pop(log);
  EXPECT_TRUE(AndroidBackKeyManager::HasSomethingToClose());
  AndroidBackKeyManager::Pop(help);
  EXPECT_FALSE(AndroidBackKeyManager::HasSomethingToClose());
}

TEST_F(AndroidBackKeyManagerTest, KeepsTheFrontHandlerWhenOneBehindItGoes) {
  engine::SceneObject& list = Open("list");
  Open("details");
  // Must remove the entry of list and not simply the top one.
  AndroidBackKeyManager::Pop(list);
  PressBackKey();
  EXPECT_THAT(TakeCalls(), ElementsAre("close details"));
}

TEST_F(AndroidBackKeyManagerTest, WaitsForALockedScreen) {
  engine::SceneObject::Create("WindowManager", camera)->Add<WindowManager>();
  Open("list");
  WindowManager::LockScreen();
  PressBackKey();
  EXPECT_TRUE(TakeCalls().empty());
  // The dialog takes the key even while the screen is locked, or the player could not dismiss it.
  CommonDialog::Instance().Open("", "The server is out of reach.", {}, "");
  PressBackKey(67);  // however long
  EXPECT_FALSE(CommonDialog::IsShown());
  WindowManager::UnlockScreen();
  PressBackKey();
  EXPECT_THAT(TakeCalls(), ElementsAre("close list"));
}

TEST_F(AndroidBackKeyManagerTest, OpensTheMenuOfTheDungeon) {
  // The name of the scene sends the key to the dungeon instead of the home screen.
  engine::Scenes::SetCurrentName("03_Game");
  Dungeon dungeon;
  Port<DungeonController> dungeonPort(dungeon);
  PressBackKey();
  EXPECT_THAT(TakeCalls(), ElementsAre("items"));
  dungeon.isOver = true;
  PressBackKey();
  EXPECT_TRUE(TakeCalls().empty());
}

TEST_F(AndroidBackKeyManagerTest, AsksBeforeItLeavesTheGame) {
  RecordedDevices devices;
  Stamina stamina;
  Port<StaminaNotice> staminaPort(stamina);
  Home home;
  // Without a back button on the home screen, the key asks whether to leave.
  home.hasBackButton = false;
  Port<HomeController> homePort(home);
  PressBackKey();
  EXPECT_EQ(CommonDialog::Instance().Ok2Label->Text(), "はい");  // no content has come yet
  // The key answers its own question with no, so nothing is called. The third press asks again,
  // and Close then answers yes.
  PressBackKey();
  EXPECT_TRUE(TakeCalls().empty());
  PressBackKey();
  CommonDialog::Instance().Close();
  EXPECT_THAT(TakeCalls(), ElementsAre("stamina"));
  EXPECT_THAT(devices.Calls(), ElementsAre("app.Quit"));

  Dungeon dungeon;
  Port<DungeonController> dungeonPort(dungeon);
  Step();
  // With a dungeon open, yes goes to its ExitApplication.
  PressBackKey();
  CommonDialog::Instance().Close();
  EXPECT_THAT(TakeCalls(), ElementsAre("leave"));
}

}  // namespace
