/*
 * Registers the screen classes, bases before the classes derived from them, and opens the port
 * through which other code locks the screen or asks about outgoing links.
 */
#include "services/screens/RegisterScreens.h"

#include "foundation/ports/Screen.h"
#include "services/screens/DialogManager.h"
#include "services/screens/DummyFrame.h"

namespace {

class GameScreen : public Screen {
 public:
  std::function<void()> Lock() override {
    // The returned function keeps this very manager, so the unlock reaches the one that was locked
    // even if another scene is up by then, and does nothing once it is gone.
    const engine::Ref<WindowManager> locked = WindowManager::Instance();
    if (locked) locked->DoLockScreen(nullptr);
    return [locked] {
      if (locked) locked->DoUnlockScreen();
    };
  }

  void ConfirmOutgoing(std::function<void(bool)> answer) override {
    // Stays false unless button 1 is pressed, so a dialog that ends without a button answers no.
    // The answer is given at the end of the stream.
    const auto isYes = std::make_shared<bool>(false);
    WindowManager::ShowModalGenericDialog("ConfirmOutgoingDialog")
        .Subscribe([isYes](int button) { *isYes = button == 1; }, {},
                   [isYes, answer = std::move(answer)] { answer(*isYes); });
  }
};

}  // namespace

void RegisterScreens() {
  FrameOption::Register();
  WindowManager::Register();
  FrameWindowBase::Register();
  DummyFrame::Register();
  DialogOption::Register();
  DialogManagerOption::Register();
  DialogManager::Register();
  Port<Screen>::OpenForGood<GameScreen>();
}
