// Modal frames, and short ways to open dialogs.

#include <optional>

#include "contentstore/ResourceCache.h"
#include "engine/frame/Schedule.h"
#include "engine/ui/Panel.h"
#include "foundation/ObservableExtension.h"
#include "services/dialogs/CommonDialog.h"
#include "services/dialogs/DialogShade.h"
#include "services/dialogs/GenericDialog.h"
#include "services/screens/DialogManager.h"
#include "services/screens/FrameUrl.h"
#include "services/screens/WindowManager.h"

using engine::Ref;
using engine::SceneObject;
using engine::Stream;
using engine::Unit;

namespace {

// Until its result is called, the screen stays dark where a dialog has gone.
std::function<void()> AwaitDialog() {
  // Shared through the pointer, so that copies of the returned function all end the same wait; a
  // second call finds the optional empty.
  const auto next = std::make_shared<std::optional<DialogShade::NextAwaited>>(std::in_place);
  return [next] { next->reset(); };
}

// The lock is off again when the new object comes, so that its screen can lock for itself.
Stream<Ref<SceneObject>> CreateLocked(const Stream<Ref<SceneObject>>& created) {
  // Wrapped in a Then so that the holder is made anew when the stream runs. AtEnd passes on only a
  // Unit, so the object is kept aside and given out after the lock has ended.
  return engine::Done().Then([created](Unit) {
    const auto object = std::make_shared<Ref<SceneObject>>();
    const auto keep = [object](Ref<SceneObject> copy) { return *object = copy; };
    return ObservableExtension::ScreenLock(created.Map(keep).Holding(AwaitDialog))
        .AtEnd()
        .Map([object](Unit) { return *object; });
  });
}

// The dialog stack destroys a closed frame as soon as it has faded out. Its last steps may take
// longer, as when they wait for the server.
std::function<void()> KeepUntilFinished(Ref<WindowManager::IFrameWindow> window) {
  // Set at once, while the returned function clears it when the steps are over. By then the window
  // may be gone, or its object may be inactive, in which case it is destroyed here; an active one
  // is left alone.
  window->hasStepsLeft = true;
  return [window] {
    if (!window) return;
    window->hasStepsLeft = false;
    if (!window->Owner().IsActive()) window->Owner().Destroy();
  };
}

// Looks at the condition first, so one that already holds is answered without waiting for a frame.
// Otherwise it looks once a frame, and it also stops when the observer is over, so that the
// routine does not run on for nobody.
engine::Routine TellWhen(std::function<bool()> isDue, engine::Observer<Unit> to) {
  while (!isDue() && !to.IsOver()) co_await engine::NextFrame();
  to.Next({});
  to.Complete();
}

Stream<Unit> When(std::function<bool()> isDue) {
  return Stream<Unit>::From([isDue](const engine::Observer<Unit>& to) {
    engine::Schedule::StartForScene(TellWhen(isDue, to));
  });
}

}  // namespace

Stream<Ref<WindowManager::IFrameWindow>> WindowManager::ShowModalFrame(const std::string& url,
                                                                       FrameOptionPointer opt) {
  if (!opt) opt = GetDefaultOption();
  // Writes into the caller's own option, and must come before Name is read from it below.
  FrameUrl(url).WriteTo(*opt);
  // modalClosings is read now, not when the panel has come. If it goes from 3 to 4 during loading,
  // the frame still holds 3 and closes as soon as it reaches its wait.
  return CreateLocked(ResourceCache::Create(Known(opt->Name)))
      .Then([opt, closings = modalClosings](SceneObjectRef panel) {
        return RunModalFrame(panel, opt, closings);
      });
}

// Takes the window through its whole life: start, wait for closing modal frames to go, open,
// activate, wait until modalClosings differs from closingsBefore, close, deactivate and finish.
// The window is given out only at the end, so a subscriber hears when the frame is over, not when
// it opens.
Stream<Ref<WindowManager::IFrameWindow>> WindowManager::RunModalFrame(SceneObjectRef object,
                                                                      FrameOptionPointer opt,
                                                                      int32_t closingsBefore) {
  object->SetActive(false);
  const Ref<IFrameWindow> window = object->Get<IFrameWindow>();
  const Ref<engine::Panel> panel = object->Get<engine::Panel>();
  window->closingsBefore = closingsBefore;
  // The back key has closed it already; else a dialog may have come to stand over it.
  const auto close = [panel] {
    while (panel && DialogManager::IsOpen(*panel)) DialogManager::Close();
  };
  return engine::Done()
      .Then([=](Unit) { return Once(window->OnFrameStart(opt)); })
      .Then([](Unit) { return When([] { return !IsModalFrameClosing(); }); })
      .Holding(AwaitDialog)
      .Then([=](Unit) {
        DialogManager::Open(*panel);
        return Once(window->OnFrameActivate());
      })
      .OnError([close](std::exception_ptr) { close(); })
      .Then([=](Unit) { return When([=] { return modalClosings != closingsBefore; }); })
      .Then([=](Unit) {
        // Dialogs standing over this one are closed before it, and nothing happens when the panel
        // is gone.
        close();
        return Once(window->OnFrameDeactivate());
      })
      .Then([=](Unit) { return Once(window->OnFrameFinish()); })
      .Map([=](Unit) { return window; })
      .Holding([=] { return KeepUntilFinished(window); });
}

Stream<engine::Value> WindowManager::ShowModalFrameL(const std::string& url,
                                                     FrameOptionPointer opt) {
  return ShowModalFrame(url, std::move(opt)).As<engine::Value>();
}

// Such a one takes all that stands over it along.
bool WindowManager::IsModalFrameClosing() {
  if (!DialogManager::HasDialog()) return false;
  return std::ranges::any_of(DialogManager::S().Stack, [](const Ref<engine::Panel>& panel) {
    const auto* window = panel ? panel->Owner().Get<IFrameWindow>() : nullptr;
    return window && window->IsClosing();
  });
}

void WindowManager::LeaveModalFrames() {
  // A copy, since the steps started in the loop may change the stack. The steps of one window are
  // not awaited before those of the next begin.
  const std::vector<Ref<engine::Panel>> open = DialogManager::S().Stack;
  for (const Ref<engine::Panel>& panel : open) {
    const Ref<IFrameWindow> window = panel ? panel->Owner().Get<IFrameWindow>() : nullptr;
    if (!window || window->IsClosing()) continue;
    engine::Done()
        .Then([=](Unit) { return Once(window->OnFrameDeactivate()); })
        .Then([=](Unit) { return Once(window->OnFrameFinish()); })
        .Subscribe()
        .EndWith(this);
  }
}

void WindowManager::ShowModal(SceneObjectRef panel) {
  const Ref<engine::Panel> dialog = panel->Get<engine::Panel>();
  DialogManager::Open(*dialog);
}

Stream<WindowManager::SceneObjectRef> WindowManager::ShowModal(const std::string& url) {
  return CreateLocked(ResourceCache::Create(Known(url))).Map([](SceneObjectRef panel) {
    ShowModal(panel);
    return panel;
  });
}

Stream<int> WindowManager::ShowModalGenericDialog(const std::string& url) {
  return ResourceCache::CreateAsComponent<GenericDialog>(Known(url))
      .Then([](Ref<GenericDialog> dialog) { return dialog->Open(); });
}

Stream<int> WindowManager::ShowDialog(const std::string& title, const std::string& message,
                                      std::shared_ptr<DialogOption> opt) {
  if (!opt) opt = DialogOption::Default();
  // The dialog opens when the stream is subscribed to; the answer then gives the button's number
  // once and ends the stream.
  return Stream<int>::From([=](const engine::Observer<int>& to) {
    const auto answer = [to](int button) {
      to.Next(button);
      to.Complete();
    };
    CommonDialog& dialog = CommonDialog::Instance();
    if (opt->Mode == DialogMode::Info) {
      dialog.Open(title, message, answer, opt->CloseText);
    } else if (opt->Mode == DialogMode::Confirm) {
      dialog.Open2(title, message, answer, opt->OkText, opt->CancelText);
    }
  });
}

Stream<engine::Value> WindowManager::ShowDialogL(const std::string& title,
                                                 const std::string& message,
                                                 std::shared_ptr<DialogOption> opt) {
  return ShowDialog(title, message, std::move(opt)).As<engine::Value>();
}
