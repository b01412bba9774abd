/*
 * Stacks modal dialogs by depth and keeps one barrier directly below the front one. The scene's
 * singleton holds the stack, the next free depth and the barrier, and opening and closing must
 * change them in step: each opening adds one panel, one depth step and one back key entry, and
 * each closing takes one of each away. A closed panel leaves the stack at once but fades for a
 * moment longer, so what happens after the fade first checks whether the panel has been opened
 * again.
 */
#include "services/screens/DialogManager.h"

#include <algorithm>

#include "engine/frame/Callback.h"
#include "engine/motion/Tweens.h"
#include "engine/object/Calls.h"
#include "engine/object/Registry.h"
#include "engine/screen/Camera.h"
#include "engine/system/Log.h"
#include "engine/ui/Panel.h"
#include "foundation/ObservableExtension.h"
#include "masterdata/TavrolinUtil.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/screens/FrameWindowBase.h"

using engine::Panel;
using engine::Ref;
using engine::Registry;
using engine::SceneObject;

namespace {

constexpr float kPopTime = 0.2f;
constexpr int32_t kDepthStep = 10;

SceneObject& CameraObject() {
  engine::Camera* camera = engine::Camera::ForWidgets();
  if (!camera) throw engine::Error("dialogs need a camera for widgets in the scene");
  return camera->Owner();
}

void PopIn(Panel& panel) {
  SceneObject& object = panel.Owner();
  // The panel starts a fifth too large and fully transparent, and both tweens bring it to rest in
  // kPopTime.
  object.SetLocalScale({1.2f, 1.2f, 1});
  panel.SetAlpha(0);
  engine::Tween::Begin<engine::AlphaTween>(object, kPopTime, 1);
  engine::Tween::Begin<engine::ScaleTween>(object, kPopTime, {1, 1, 1});
}

// The panel may have been opened again meanwhile, or be gone.
void PutAway(Ref<Panel> panel) {
  if (!panel || DialogManager::IsOpen(*panel)) return;
  SceneObject& object = panel->Owner();
  object.SetActive(false);
  // A frame with steps left is only hidden here, because its last steps still need the object.
  // Other frames are destroyed, and a panel without a FrameWindowBase stays hidden for the next
  // opening.
  const auto* frame = object.Get<FrameWindowBase>();
  if (frame && !frame->hasStepsLeft) object.Destroy();
}

void PopOut(Panel& panel) {
  engine::Tween::Begin<engine::AlphaTween>(panel.Owner(), kPopTime, 0);
  engine::Tween::Begin<engine::ScaleTween>(panel.Owner(), kPopTime, {1.2f, 1.2f, 0});
  // The callback holds a Ref and not the reference, since the panel can be destroyed before the
  // delay is over.
  ObservableExtension::ScreenLock(ObservableExtension::Delay(engine::Done(), kPopTime))
      .Subscribe([panel = Ref<Panel>(&panel)] { PutAway(panel); });
}

}  // namespace

void DialogManager::Singleton::Close() { DialogManager::Close(); }

DialogManager::Singleton& DialogManager::S() { return *Singleton::Instance(); }

Panel& DialogManager::Open(Panel& panel) {
  Singleton& state = S();
  SceneObject& object = panel.Owner();
  object.SetParent(&CameraObject(), engine::Keep::LocalValues);
  // The dialog takes the old value and the next one gets ten more: the first stands at 2000 over a
  // barrier at 1999, the second at 2010 over a barrier at 2009, which covers the first.
  const int32_t depth = std::exchange(state.CurrentDepth, state.CurrentDepth + kDepthStep);
  state.Stack.push_back(&panel);
  panel.SetDepth(depth);
  SetBarrier(depth - 1);
  object.SetActive(true);
  object.SetLocalPosition({});
  PopIn(panel);
  AndroidBackKeyManager::Push(state.Owner(), "Close");
  return panel;
}

Panel* DialogManager::Close() {
  if (!HasDialog()) {
    engine::Log::Warning("no object in DialogManager stack");
    return nullptr;
  }
  Singleton& state = S();
  // Taken off the stack before the message is sent, so that IsOpen no longer counts this opening
  // while the handler runs. The handler may destroy the panel, hence the Ref and the second test
  // before PopOut.
  const Ref<Panel> panel = state.Stack.back();
  state.Stack.pop_back();
  state.CurrentDepth -= kDepthStep;
  if (panel) {
    engine::Guarded("CloseFromDialogManager", &panel->Owner(),
                    [&] { engine::Send(panel->Owner(), "CloseFromDialogManager"); });
  }
  if (HasDialog()) {
    // With two dialogs open CurrentDepth was 2020 and is now 2010, so the barrier goes to 1999,
    // just below the remaining dialog at 2000.
    SetBarrier(state.CurrentDepth - kDepthStep - 1);
  } else if (state.Barrier) {
    state.Barrier->Owner().SetActive(false);
  }
  AndroidBackKeyManager::Pop(state.Owner());
  if (panel) PopOut(*panel);
  return panel.Get();
}

// HasInstance is asked first, so that S() is reached only when the singleton exists already.
bool DialogManager::HasDialog() { return Singleton::HasInstance() && !S().Stack.empty(); }

bool DialogManager::IsOpen(const Panel& panel) {
  return HasDialog() && std::count(S().Stack.begin(), S().Stack.end(), &panel) > 0;
}

void DialogManager::SetBarrier(int32_t depth) {
  Ref<Panel>& barrier = S().Barrier;
  if (!barrier) {
    SceneObject* object = TavrolinUtil::CreateObjectFromResource("Common/Barrier", &CameraObject());
    barrier = object ? object->Get<Panel>() : nullptr;
  }
  barrier->Owner().SetActive(true);
  barrier->SetDepth(depth);
}

void DialogManager::Register() {
  Registry::Class<Singleton, engine::Component>("DialogManager+Singleton")
      .ForScripts()
      .Fields<&Singleton::CurrentDepth, &Singleton::Stack, &Singleton::Barrier>()
      .Operations<&Singleton::Close>();
  Registry::Class<DialogManager>("DialogManager")
      .ForScripts()
      .Property<&DialogManager::S>("S")
      .Operations<&DialogManager::Open, &DialogManager::Close, &DialogManager::SetBarrier>();
}
