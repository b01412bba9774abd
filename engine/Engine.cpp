#include "engine/Engine.h"

#include <algorithm>
#include <chrono>
#include <csignal>
#include <memory>
#include <thread>

#include <unistd.h>

#include "engine/audio/Audio.h"
#include "engine/audio/AudioSource.h"
#include "engine/audio/ClickSound.h"
#include "engine/audio/Voice.h"
#include "engine/device/Desktop.h"
#include "engine/device/DeviceEvent.h"
#include "engine/device/Devices.h"
#include "engine/draw/ImageRenderer.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Texture.h"
#include "engine/draw/WindowRenderer.h"
#include "engine/frame/Frame.h"
#include "engine/input/WindowEvents.h"
#include "engine/motion/Motion.h"
#include "engine/object/BaseClasses.h"
#include "engine/resource/Resources.h"
#include "engine/scene/Scenes.h"
#include "engine/screen/Canvas.h"
#include "engine/script/ScriptClasses.h"
#include "engine/stream/Pool.h"
#include "engine/system/Clock.h"
#include "engine/ui/Widgets.h"
#include "engine/web/WebRequest.h"

namespace engine {
namespace {

constexpr int kMostSecondsToClose = 3;

int targetFrameRate = -1;
bool followsScreen = false;

WindowRenderer* Window() { return dynamic_cast<WindowRenderer*>(Canvas::GetRenderer()); }

double FrameSeconds() {
  if (targetFrameRate > 0) return 1.0 / targetFrameRate;
  const WindowRenderer* window = Window();
  return window && window->HasCard() ? 1.0 / 60 : 1.0 / 30;
}

// Sleeps until the next frame is due. What a long frame has lost is not caught up. With vertical
// sync drawing has waited already; this is for quicker screens, and for hidden windows and drivers
// that do not wait. It is a little ahead, so that it never holds up a screen of the same rate.
class Pace {
 public:
  void Wait() {
    const double seconds = FrameSeconds() * (followsScreen ? 0.99 : 1);
    const double now = Clock::RealtimeSinceStartup();
    due_ += seconds;
    if (due_ > now) {
      std::this_thread::sleep_for(std::chrono::duration<double>(due_ - now));
    } else {
      due_ = std::max(due_, followsScreen ? now - seconds : now);
    }
  }

 private:
  double due_ = Clock::RealtimeSinceStartup();
};

std::unique_ptr<Renderer> MakeRenderer(Engine::Display display, const std::string& title, int width,
                                       int height) {
  if (display == Engine::Display::Window) {
    return std::make_unique<WindowRenderer>(title, width, height);
  }
  if (display == Engine::Display::Image) return std::make_unique<ImageRenderer>();
  return nullptr;
}

}  // namespace

void RegisterEngine() {
  static bool done = false;
  if (std::exchange(done, true)) return;
  RegisterBaseClasses();
  RegisterWidgets();
  RegisterMotion();
  AudioSource::Register();
  ClickSound::Register();
  RegisterScriptClasses();
  AddResourceKinds();
}

void Engine::Start(Display display, const std::string& title, int width, int height) {
  RegisterEngine();
  followsScreen = false;
  Screen::SetSize(width, height);
  Canvas::Start(MakeRenderer(display, title, width, height));
  if (WindowRenderer* window = Window()) {
    UseDesktopServices(*window);
    Audio::Open();
  }
  Frame::Add(Frame::Step::Input, &DeviceEvents::Deliver);
  Frame::Add(Frame::Step::Results, [] { WebRequest::PollFor(FrameSeconds() / 3); });
  Frame::Add(Frame::Step::Results, &Pool::Deliver);
  Frame::Add(Frame::Step::Motion, &Audio::Update);
}

int Engine::Run() {
  Pace pace;
  double last = Clock::RealtimeSinceStartup();
  while (!Devices::Get().app->IsQuitting() && (!Window() || WindowEvents::Poll())) {
    const double now = Clock::RealtimeSinceStartup();
    Frame::Run(now - last);
    last = now;
    pace.Wait();
  }
  // What is left to do may take a moment, in which the game is to be neither seen nor heard.
  if (WindowRenderer* window = Window()) window->Hide();
  Voice::Hold(true);
  Frame::Quit();
  // All is saved by now. A sound server that hangs would keep the program for ever.
  std::signal(SIGALRM, [](int) { ::_exit(1); });
  ::alarm(kMostSecondsToClose);
  Audio::Close();
  ::alarm(0);
  Voice::Hold(false);
  return 0;
}

void Engine::Stop() {
  Scenes::Clear();
  Resources::Clear();
  Pool::Finish();
  Audio::Close();
  Frame::RemoveServices();
  Devices::Get() = Devices();
  Canvas::Stop();
}

void Engine::SetIcon(std::string_view texture) {
  WindowRenderer* window = Window();
  const auto picture = window ? Resources::Load<Texture>(texture) : nullptr;
  if (picture) window->SetIcon(picture->Pixels());
}

void Engine::SetTargetFrameRate(int frames) { targetFrameRate = frames; }

void Engine::SetVerticalSync(bool on) {
  if (WindowRenderer* window = Window()) followsScreen = window->SetVerticalSync(on) && on;
}

Image Engine::Picture() {
  if (const WindowRenderer* window = Window()) return window->Picture();
  if (auto* image = dynamic_cast<ImageRenderer*>(Canvas::GetRenderer())) return image->Picture();
  return {};
}

}  // namespace engine
