// Modal frames, and short ways to open dialogs.

#include "contentstore/ResourceCache.h"
#include "engine/frame/Schedule.h"
#include "engine/ui/Panel.h"
#include "foundation/ObservableExtension.h"
#include "services/dialogs/CommonDialog.h"
#include "services/dialogs/GenericDialog.h"
#include "services/screens/DialogManager.h"
#include "services/screens/FrameUrl.h"
#include "services/screens/WindowManager.h"

using engine::Ref;
using engine::SceneObject;
using engine::Stream;
using engine::Unit;

namespace {

// The lock is off again when the new object comes, so that its screen can lock for itself.
Stream<Ref<SceneObject>> CreateLocked(const Stream<Ref<SceneObject>>& created) {
  return engine::Done().Then([created](Unit) {
    const auto object = std::make_shared<Ref<SceneObject>>();
    const auto keep = [object](Ref<SceneObject> copy) { return *object = copy; };
    return ObservableExtension::ScreenLock(created.Map(keep)).AtEnd().Map([object](Unit) {
      return *object;
    });
  });
}

// The dialog stack destroys a closed frame as soon as it has faded out. Its last steps may take
// longer, as when they wait for the server.
std::function<void()> KeepUntilFinished(Ref<WindowManager::IFrameWindow> window) {
  window->hasStepsLeft = true;
  return [window] {
    if (!window) return;
    window->hasStepsLeft = false;
    if (!window->Owner().IsActive()) window->Owner().Destroy();
  };
}

}  // namespace

Stream<Ref<WindowManager::IFrameWindow>> WindowManager::ShowModalFrame(const std::string& url,
                                                                       FrameOptionPointer opt) {
  modalClosed = false;
  if (!opt) opt = GetDefaultOption();
  FrameUrl(url).WriteTo(*opt);
  return CreateLocked(ResourceCache::Create(Known(opt->Name))).Then([opt](SceneObjectRef panel) {
    return RunModalFrame(panel, opt);
  });
}

Stream<Ref<WindowManager::IFrameWindow>> WindowManager::RunModalFrame(SceneObjectRef object,
                                                                      FrameOptionPointer opt) {
  object->SetActive(false);
  const Ref<IFrameWindow> window = object->Get<IFrameWindow>();
  const Ref<engine::Panel> panel = object->Get<engine::Panel>();
  return Once(window->OnFrameStart(opt))
      .Then([=](Unit) {
        DialogManager::Open(*panel);
        return Once(window->OnFrameActivate());
      })
      .Then([](Unit) { return Step::From(&WaitForClose); })
      .Then([=](Unit) {
        // The back key has closed it already; else a dialog may have come to stand over it.
        while (panel && DialogManager::IsOpen(*panel)) DialogManager::Close();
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

void WindowManager::WaitForClose(const engine::Observer<Unit>& listener) {
  engine::Schedule::StartForScene([](engine::Observer<Unit> to) -> engine::Routine {
    co_await engine::Until([&to] { return modalClosed || to.IsOver(); });
    to.Next({});
    to.Complete();
  }(listener));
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
