#include <cstdlib>

#include <SDL2/SDL_events.h>
#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/draw/Screen.h"
#include "engine/frame/Frame.h"
#include "engine/input/Input.h"
#include "engine/input/WindowEvents.h"
#include "engine/object/SceneObject.h"
#include "engine/system/Clock.h"
#include "engine/system/Preferences.h"

namespace engine {
namespace {

class Listener : public Component {
 public:
  static inline std::string heard;
  void OnPause(bool paused) override {
    heard += paused ? "pause " : "resume ";
    Preferences::SetInt("run", 7);
  }
  void OnFocus(bool focused) override { heard += focused ? "front " : "back "; }
  void OnQuit() override { heard += "quit "; }
};

void Push(SDL_WindowEventID what) {
  SDL_Event event{};
  event.type = SDL_WINDOWEVENT;
  event.window.event = static_cast<Uint8>(what);
  SDL_PushEvent(&event);
}

void PushKey(SDL_Keycode key) {
  for (const Uint32 type : {SDL_KEYDOWN, SDL_KEYUP}) {
    SDL_Event event{};
    event.type = type;
    event.key.keysym.sym = key;
    SDL_PushEvent(&event);
  }
}

TEST(WindowEventsTest, TheGameHearsOfItsWindow) {
  ::setenv("SDL_VIDEODRIVER", "dummy", 1);
  ::setenv("SDL_AUDIODRIVER", "dummy", 1);
  Engine::Start(Engine::Display::Window, "Test", 320, 568);
  SceneObject::Create("Listener")->Add<Listener>();
  Frame::Run(0.1);
  EXPECT_TRUE(WindowEvents::Poll());
  Listener::heard.clear();

  // What must be kept is on the disk before anything else happens.
  Push(SDL_WINDOWEVENT_FOCUS_LOST);
  Push(SDL_WINDOWEVENT_MINIMIZED);
  Push(SDL_WINDOWEVENT_MINIMIZED);
  EXPECT_TRUE(WindowEvents::Poll());
  Preferences::Load();
  EXPECT_EQ(Preferences::GetInt("run"), 7);
  const float time = Clock::Time();
  Frame::Run(0.1);
  EXPECT_EQ(Clock::Time(), time);
  Push(SDL_WINDOWEVENT_RESTORED);
  Push(SDL_WINDOWEVENT_RESTORED);
  Push(SDL_WINDOWEVENT_FOCUS_GAINED);
  EXPECT_TRUE(WindowEvents::Poll());
  EXPECT_EQ(Listener::heard, "back pause resume front ");

  PushKey(SDLK_ESCAPE);
  PushKey(SDLK_BACKSPACE);
  EXPECT_TRUE(WindowEvents::Poll());
  Frame::Run(0.1);
  EXPECT_TRUE(Input::IsKeyDown(Key::Escape));
  std::string text = "a\u3042";
  EXPECT_FALSE(Input::TypeInto(text));
  EXPECT_EQ(text, "a");

  SDL_Event quit{};
  quit.type = SDL_QUIT;
  SDL_PushEvent(&quit);
  EXPECT_EQ(Engine::Run(), 0);
  EXPECT_EQ(Listener::heard, "back pause resume front quit ");
  Engine::Stop();
}

}  // namespace
}  // namespace engine
