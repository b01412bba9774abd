// The steps of which the changes of frames consist.

#include "engine/frame/Callback.h"
#include "engine/motion/Tweens.h"
#include "engine/object/Calls.h"
#include "engine/ui/Button.h"
#include "engine/ui/Widget.h"
#include "foundation/ObservableExtension.h"
#include "foundation/ports/ScriptHooks.h"
#include "services/ports/DungeonController.h"
#include "services/ports/HomeController.h"
#include "services/ports/TitleController.h"
#include "services/screens/WindowManager.h"

using engine::Done;
using engine::PositionTween;
using engine::Tween;
using engine::Unit;
using engine::Vector3;

namespace {

// Also the length of the delay in Exchange, so that a sliding step ends together with its tweens.
constexpr float kSlideTime = 0.2f;
constexpr Vector3 kScreenWidth{640, 0, 0};

// From one place to another, in screen widths beside the place where the frame rests.
struct Way {
  // With 640 to a screen, 1 puts a frame whose BasePosition.x is 20 at 660, -1 puts it at -620,
  // and 0 at its rest.
  float from, to;
};

void Place(const WindowManager::Frame& frame, float screens) {
  if (!frame || !frame->Panel) return;
  // A tween still running would move the panel away from the position set next.
  if (auto* running = frame->Panel->Get<PositionTween>()) running->SetEnabled(false);
  frame->Panel->SetLocalPosition(frame->Option->BasePosition + kScreenWidth * screens);
}

void Slide(const WindowManager::Frame& frame, Way way) {
  if (!frame || !frame->Panel) return;
  Place(frame, way.from);
  Tween::Begin<PositionTween>(*frame->Panel, kSlideTime,
                              frame->Option->BasePosition + kScreenWidth * way.to);
}

// Either frame may be null, as Fadein allows for the old one; Place and Slide then do nothing for
// it.
WindowManager::Step Exchange(TransitionStyle style, const WindowManager::Frame& newFrame, Way in,
                             const WindowManager::Frame& oldFrame, Way out) {
  switch (style) {
    case TransitionStyle::None:
      Place(newFrame, 0);
      Place(oldFrame, 0);
      return Done();
    case TransitionStyle::Slide:
      Slide(newFrame, in);
      Slide(oldFrame, out);
      return ObservableExtension::Delay(Done(), kSlideTime);
  }
  throw engine::Error("unknown style of a frame's transition");
}

WindowManager::IFrameWindow* WindowOf(const WindowManager::Frame& frame) {
  return frame->Panel ? frame->Panel->Get<WindowManager::IFrameWindow>() : nullptr;
}

// An unset title or description leaves the shown one as it is. Without a HomeController only the
// title is passed on.
void ShowHeader(const FrameOption& option) {
  if (HomeController* home = Port<HomeController>::Find()) {
    if (option.HeaderTitle) home->updateHeader(*option.HeaderTitle);
    if (option.HeaderDesc) home->SetGuide(*option.HeaderDesc);
  } else if (option.HeaderTitle) {
    Port<TitleController>::Get().SetWindowTitle(*option.HeaderTitle);
  }
}

}  // namespace

void WindowManager::Tell(const Frame& frame, std::string_view message) {
  if (!frame->Panel) return;
  engine::Guarded(message, frame->Panel.Get(), [&] { engine::Send(*frame->Panel, message); });
}

WindowManager::Step WindowManager::StartFrame(const Frame& frame) {
  IFrameWindow* window = WindowOf(frame);
  return window ? Once(window->OnFrameStart(frame->Option)) : Done();
}

// The hook of the scripts runs while the step of the frame may still go on.
WindowManager::Step WindowManager::RunStep(const Frame& frame, Step (IFrameWindow::*step)(),
                                           std::string_view hook) {
  IFrameWindow* window = WindowOf(frame);
  // Without a window the hook is left out as well.
  if (!window) return Done();
  const Step running = (window->*step)();
  Port<ScriptHooks>::Get().ExecuteSafe(hook, {frame});
  return Once(running);
}

WindowManager::Step WindowManager::ActivateFrame(const Frame& frame) {
  return RunStep(frame, &IFrameWindow::OnFrameActivate, "Hooks.OnFrameActivate")
      .Map([=, this](Unit) {
        if (frame->Panel) frame->Panel->SetActive(true);
        ShowHeader(*frame->Option);
        UpdateBackKey();
        return Unit();
      });
}

WindowManager::Step WindowManager::DeactivateFrame(const Frame& frame) {
  return RunStep(frame, &IFrameWindow::OnFrameDeactivate, "Hooks.OnFrameDeactivate").Map([=](Unit) {
    // Must come before the switch-off below, so that receivers still find the panel as it was.
    Tell(frame, "BeforeFrameDeactive");
    if (frame->Panel) frame->Panel->SetActive(false);
    return Unit();
  });
}

WindowManager::Step WindowManager::DestroyFrame(const Frame& frame) {
  std::erase(leaving, frame);
  return RunStep(frame, &IFrameWindow::OnFrameFinish, "Hooks.OnFrameFinish").Map([=](Unit) {
    if (!frame->Panel) return Unit();
    const FrameOption& option = *frame->Option;
    // Checked first, so DontDestroy does not matter for such a frame. Its panel is kept and parked
    // one screen aside, with its tween wound back to lead home: for a BasePosition.x of 0, from
    // 640 to 0.
    if (option.FrameType == FrameType::OldType) {
      // The home screen slides its own panels in again.
      frame->Panel->SetLocalPosition(option.BasePosition + kScreenWidth);
      if (auto* tween = frame->Panel->Get<PositionTween>()) {
        tween->from = option.BasePosition + kScreenWidth;
        tween->to = option.BasePosition;
        tween->Reset();
      }
    } else if (!option.DontDestroy) {
      frame->Panel->Destroy();
    }
    return Unit();
  });
}

WindowManager::Step WindowManager::Fadein(const Frame& newFrame, const Frame& oldFrame) {
  // Written into the option itself, so the frame keeps the inherited picture: a later Fadeout back
  // to it shows the same one, and a frame opened over it can inherit it in turn.
  if (oldFrame && newFrame->Option->Background.empty())
    newFrame->Option->Background = oldFrame->Option->Background;
  DoChangeBackground(newFrame);
  return Exchange(newFrame->Option->Style, newFrame, {1, 0}, oldFrame, {0, -1});
}

// The reverse of Fadein: the style of the leaving frame decides, and it goes back to the side it
// came from. The old frame must exist, while the new one may be null.
WindowManager::Step WindowManager::Fadeout(const Frame& newFrame, const Frame& oldFrame) {
  DoChangeBackground(newFrame);
  return Exchange(oldFrame->Option->Style, newFrame, {-1, 0}, oldFrame, {0, 1});
}

void WindowManager::ResizeBorder(engine::SceneObject& panel) {
  engine::SceneObject* object = ScreenBorder ? panel.Find("Border") : nullptr;
  auto* border = object ? object->Get<engine::Widget>() : nullptr;
  if (!border) return;
  border->SetSize(ScreenBorder->Width(), ScreenBorder->Height());
  Vector3 position = ScreenBorder->Owner().LocalPosition();
  const int half = ScreenBorder->Height() / 2;
  // A pivot at the top places the upper edge rather than the middle, so the border goes up by half
  // the height: with 960 high and y at 0, it is set to 480.
  if (border->GetPivot() == engine::Pivot::Top) position.y += static_cast<float>(half);
  object->SetLocalPosition(position);
}

void WindowManager::UpdateBackKey() {
  const bool canGoBack = frameStack.size() > 1;
  Port<HomeController>::Get().SetBackButton(canGoBack);
  if (DungeonController* dungeon = Port<DungeonController>::Find()) {
    dungeon->SetPaused(canGoBack);
    dungeon->SetTouchShown(!canGoBack);
    // The empty name fades out the current picture and switches mainBg on, if there is one.
    if (!canGoBack) DoChangeBackground("", {});
  }
  if (backButton) backButton->Owner().SetActive(canGoBack);
}
