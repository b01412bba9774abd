#pragma once

// The full-screen windows of a scene, called frames, and what all screens share with them: modal
// frames, the lock that keeps touches from the screen, and the pictures behind the frames. Screens
// and scripts call the static functions; each scene has one WindowManager, set up in its layout.
//
//   WindowManager::PushFrame("ArmamentList?mode=sell");  // slides in over the present frame
//   WindowManager::PopFrame();                           // goes back to it
//
// The address names the template of the frame, whose screen derives from FrameWindowBase. The
// screen is locked while frames change. A scene without a WindowManager has no frames and is never
// locked; opening a frame there throws MissingReference.

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/stream/Stream.h"
#include "foundation/scene/Singletons.h"
#include "services/screens/DialogOption.h"
#include "services/screens/FrameOption.h"

namespace engine {
class Button;
class Panel;
class Widget;
}  // namespace engine

class WindowManager : public ScnSingleton<WindowManager> {
 public:
  using SceneObjectRef = engine::Ref<engine::SceneObject>;
  using FrameOptionPointer = std::shared_ptr<FrameOption>;
  // One value when a step is done.
  using Step = engine::Stream<engine::Unit>;

  // --- frames ---

  // The steps of a frame's life. The next one follows on the first value of the stream, or on its
  // end.
  class IFrameWindow : public engine::Component {
   public:
    virtual Step OnFrameStart(FrameOptionPointer opt) = 0;  // placed, not yet shown
    virtual Step OnFrameActivate() = 0;  // about to be on top: after the start, and when uncovered
    virtual Step OnFrameDeactivate() = 0;  // covered or closed, about to be hidden
    virtual Step OnFrameFinish() = 0;      // closed for good

    bool hasStepsLeft = false;   // a modal frame: keep its object until it has finished
    int32_t closingsBefore = 0;  // a modal frame: the next closing is its own
    bool IsClosing() const { return hasStepsLeft && closingsBefore != modalClosings; }
  };

  // A place on the stack; script hooks get it.
  struct FrameInfo {
    SceneObjectRef Panel;
    FrameOptionPointer Option;
  };
  using Frame = std::shared_ptr<FrameInfo>;

  // Opens the frame that the address names; see FrameUrl.h. Gives its object as soon as it is
  // there. An address of the web shows that page instead and gives none. Throws when there is no
  // such frame.
  static engine::Stream<SceneObjectRef> PushFrame(const std::string& url,
                                                  FrameOptionPointer opt = nullptr);
  // Makes an object of the scene a frame.
  static void PushFrame(SceneObjectRef panel, FrameOptionPointer opt = nullptr);
  static engine::Stream<engine::Value> PushFrameL(const std::string& url, FrameOptionPointer opt);
  // These two give an empty stack its base, and do nothing to any other.
  static void PushDummyFrame(const std::string& url);
  static void PushOldTypeFrame(SceneObjectRef panel, FrameOptionPointer opt = nullptr);
  // Closes the top frame, or the modal frame while a dialog is open. The option has no effect.
  static void PopFrame(FrameOptionPointer opt = nullptr);
  static void ClearAllFrame(FrameOptionPointer opt = nullptr);
  static bool HasFrame();
  static bool IsOnTop(const SceneObjectRef& panel);  // of the frames; one that is closing is not
  static FrameOptionPointer GetDefaultOption();      // slides, over a white background

  // The same for this window manager. The streams tell when the change is over.
  Step DoPushFrame(SceneObjectRef panel, FrameOptionPointer opt);
  void DoPushDummyFrame(const std::string& url);
  void DoPushOldTypeFrame(SceneObjectRef panel, FrameOptionPointer opt);
  Step DoPopFrame();
  void DoClearAllFrame();
  void OnBackKeyPushed();  // of the back button

  // --- modal frames and dialogs: all of them open on the dialog stack ---

  // Opens the frame when somebody subscribes; gives it when it is closed.
  static engine::Stream<engine::Ref<IFrameWindow>> ShowModalFrame(const std::string& url,
                                                                  FrameOptionPointer opt = nullptr);
  static engine::Stream<engine::Value> ShowModalFrameL(const std::string& url,
                                                       FrameOptionPointer opt);
  static void CloseModalFrame() { ++modalClosings; }  // ends all that are open

  static void ShowModal(SceneObjectRef panel);
  static engine::Stream<SceneObjectRef> ShowModal(const std::string& url);  // a template's copy
  // A template with a GenericDialog; gives the index of the pressed button.
  static engine::Stream<int> ShowModalGenericDialog(const std::string& url);
  // The common dialog, when somebody subscribes; gives 0 for the first button, 1 for cancel.
  static engine::Stream<int> ShowDialog(const std::string& title, const std::string& message,
                                        std::shared_ptr<DialogOption> opt = nullptr);
  static engine::Stream<engine::Value> ShowDialogL(const std::string& title,
                                                   const std::string& message,
                                                   std::shared_ptr<DialogOption> opt);

  // --- the screen lock: counted, so that every lock needs its unlock ---

  struct LockScreenOption {
    bool UnlockOnTap = false;        // a tap runs OnUnlock as well, and keeps the lock
    std::function<void()> OnClick;   // when the locked screen is tapped
    std::function<void()> OnUnlock;  // once, at the next unlock
  };
  // The option takes the place of the one before, whoever has set that.
  static void LockScreen(std::shared_ptr<LockScreenOption> opt = nullptr);
  static void UnlockScreen();
  static bool IsScreenLocked();

  void DoLockScreen(std::shared_ptr<LockScreenOption> opt);
  void DoUnlockScreen();
  void OnLockScreenClick();

  // --- backgrounds: pictures of the scene, named "Anything:home", that fade into each other ---

  // An empty name shows the scene's main background.
  static void ChangeBackground(const std::string& background);
  static void ChangeBackground(const std::string& background, engine::Colour backgroundColor);

  void DoChangeBackground(const std::string& background, engine::Colour backgroundColor);
  void DoChangeBackground(const Frame& frame);

  // --- set in the scene; all but rootWindow may be absent ---
  SceneObjectRef rootWindow;  // above all frames
  std::vector<engine::Ref<engine::Widget>> backgrounds;
  SceneObjectRef mainBg;
  engine::Ref<engine::Widget> ScreenBorder;  // frames with a "Border" get its size and place
  engine::Ref<engine::Button> backButton;

  void OnAwake() override;
  void OnQuit() override;

  static void Register();

 private:
  static WindowManager& Get();                                   // throws when the scene has none
  static const std::string& Known(const std::string& resource);  // throws when there is none

  // A step that gives one value, whatever the frame's own stream does.
  static Step Once(const Step& step) { return step.First().AtEnd(); }

  // The stack.
  Frame Top() const { return frameStack.empty() ? nullptr : frameStack.front(); }
  Frame TakeTop();  // to close it
  static Frame NewFrame(SceneObjectRef panel, FrameOptionPointer opt);
  static void Tell(const Frame& frame, std::string_view message);
  static Step RunStep(const Frame& frame, Step (IFrameWindow::*step)(), std::string_view hook);
  void DropFrame(const Frame& frame);
  Step StartFrame(const Frame& frame);
  Step ActivateFrame(const Frame& frame);
  Step DeactivateFrame(const Frame& frame);
  Step DestroyFrame(const Frame& frame);
  Step Fadein(const Frame& newFrame, const Frame& oldFrame);
  Step Fadeout(const Frame& newFrame, const Frame& oldFrame);
  void ResizeBorder(engine::SceneObject& panel);
  void UpdateBackKey();
  std::vector<Frame> frameStack;  // the top frame is the first
  std::vector<Frame> leaving;     // taken off the stack, and not yet finished

  // Modal frames.
  static engine::Stream<engine::Ref<IFrameWindow>> RunModalFrame(SceneObjectRef object,
                                                                 FrameOptionPointer opt,
                                                                 int32_t closingsBefore);
  static bool IsModalFrameClosing();
  void LeaveModalFrames();  // at once, when the game ends
  static inline int32_t modalClosings = 0;

  // The lock.
  void EndLockOption();
  SceneObjectRef screenLocker;  // catches all touches; made at the first lock
  int32_t screenLockCount = 0;
  std::shared_ptr<LockScreenOption> lockScreenOption = std::make_shared<LockScreenOption>();

  // Backgrounds.
  engine::Widget* FindBackground(const std::string& name) const;
  void TintBackground(engine::Colour colour);
  void HideLater(const std::string& background);
  std::string curBackground;  // empty: the main one
  engine::Colour curBackgroundColor;
  OrderedMap<std::string, engine::Ref<engine::Widget>> backgroundDict;
};
