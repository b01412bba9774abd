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

using engine::Stream;
using engine::Unit;

Stream<engine::Ref<WindowManager::IFrameWindow>> WindowManager::ShowModalFrame(
    const std::string& url, FrameOptionPointer opt) {
  modalClosed = false;
  if (!opt) opt = GetDefaultOption();
  FrameUrl(url).WriteTo(*opt);
  return ObservableExtension::ScreenLock(ResourceCache::Create(opt->Name))
      .Then([opt](SceneObjectRef panel) { return RunModalFrame(panel, opt); });
}

Stream<engine::Ref<WindowManager::IFrameWindow>> WindowManager::RunModalFrame(
    SceneObjectRef object, FrameOptionPointer opt) {
  object->SetActive(false);
  const engine::Ref<IFrameWindow> window = object->Get<IFrameWindow>();
  const engine::Ref<engine::Panel> panel = object->Get<engine::Panel>();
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
      .Map([=](Unit) { return window; });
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
  const engine::Ref<engine::Panel> dialog = panel->Get<engine::Panel>();
  DialogManager::Open(*dialog);
}

Stream<WindowManager::SceneObjectRef> WindowManager::ShowModal(const std::string& url) {
  return ObservableExtension::ScreenLock(ResourceCache::Create(url)).Map([](SceneObjectRef panel) {
    ShowModal(panel);
    return panel;
  });
}

Stream<int> WindowManager::ShowModalGenericDialog(const std::string& url) {
  return ResourceCache::CreateAsComponent<GenericDialog>(url).Then(
      [](engine::Ref<GenericDialog> dialog) { return dialog->Open(); });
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
