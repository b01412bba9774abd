/*
 * Drives the engine on SDL's dummy drivers with hand-made SDL events and reads back what
 * components, input, preferences and the picture show. Events wait in SDL's queue until
 * WindowEvents::Poll or Engine::Run takes them, and presses and keys are looked at after the
 * Frame::Run that follows. So the tests push, poll, run a frame and then check, in that order.
 */
#include <cstdlib>

#include <SDL2/SDL_events.h>
#include <SDL2/SDL_video.h>
#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/draw/Screen.h"
#include "engine/frame/Frame.h"
#include "engine/input/Input.h"
#include "engine/input/WindowEvents.h"
#include "engine/object/SceneObject.h"
#include "engine/screen/Canvas.h"
#include "engine/system/Clock.h"
#include "engine/system/Preferences.h"

namespace engine {
namespace {

class Listener : public Component {
 public:
  static inline std::string heard;
  void OnPause(bool paused) override {
    heard += paused ? "pause " : "resume ";
    // Written from inside the handler, so the later Load finds 7 only if the preferences are saved
    // after OnPause has run.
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
  // SDL chooses its drivers when it is initialised, so both variables are set before this.
  Engine::Start(Engine::Display::Window, "Test", 320, 568);
  SceneObject::Create("Listener")->Add<Listener>();
  Input::Press({10, 20}, 7);
  Frame::Run(0.1);
  EXPECT_TRUE(WindowEvents::Poll());
  // Whatever the listener heard during the start is forgotten, so the strings below begin with the
  // first pushed event.
  Listener::heard.clear();

  // What must be kept is on the disk before anything else happens.
  Push(SDL_WINDOWEVENT_FOCUS_LOST);
  Push(SDL_WINDOWEVENT_MINIMIZED);
  // Repeated on purpose: a second minimise, like the second restore below, must not reach OnPause
  // again.
  Push(SDL_WINDOWEVENT_MINIMIZED);
  EXPECT_TRUE(WindowEvents::Poll());
  Preferences::Load();
  EXPECT_EQ(Preferences::GetInt("run"), 7);
  const float time = Clock::Time();
  Frame::Run(0.1);
  EXPECT_EQ(Clock::Time(), time);
  ASSERT_EQ(Input::TouchCount(), 1);
  EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Canceled);
  Push(SDL_WINDOWEVENT_RESTORED);
  Push(SDL_WINDOWEVENT_RESTORED);
  Push(SDL_WINDOWEVENT_FOCUS_GAINED);
  EXPECT_TRUE(WindowEvents::Poll());
  EXPECT_EQ(Listener::heard, "back pause resume front ");

  PushKey(SDLK_ESCAPE);
  PushKey(SDLK_BACKSPACE);
  EXPECT_TRUE(WindowEvents::Poll());
  Frame::Run(0.1);
  // Escape went down and up within one poll, yet it counts as down in the next frame.
  EXPECT_TRUE(Input::IsKeyDown(Key::Escape));
  std::string text = "a\u3042";
  // Backspace takes off the whole last character, three bytes in UTF-8, and not a single byte. The
  // result stays false until Enter comes.
  EXPECT_FALSE(Input::TypeInto(text));
  EXPECT_EQ(text, "a");
  PushKey(SDLK_KP_ENTER);
  EXPECT_TRUE(WindowEvents::Poll());
  Frame::Run(0.1);
  EXPECT_TRUE(Input::TypeInto(text));

  SDL_Event quit{};
  quit.type = SDL_QUIT;
  SDL_PushEvent(&quit);
  EXPECT_EQ(Engine::Run(), 0);
  EXPECT_EQ(Listener::heard, "back pause resume front quit ");
  Engine::Stop();
}

TEST(WindowEventsTest, TheScreenKeepsItsShapeInTheMiddleOfAnyWindow) {
  ::setenv("SDL_VIDEODRIVER", "dummy", 1);
  ::setenv("SDL_AUDIODRIVER", "dummy", 1);
  Engine::Start(Engine::Display::Window, "Test", 320, 568);
  Canvas::SetBackground({90, 120, 150, 255});
  // The window is found by trying SDL ids upwards from 1. The loop ends only if a window exists,
  // hence after Start.
  Uint32 id = 1;
  while (!SDL_GetWindowFromID(id)) ++id;
  // The shape of 320 to 568 is fitted into the window: a height of 177 gives 177 * 320 / 568 =
  // 99.7, so a screen about 100 wide with bars of about 50 at both sides.
  const struct {
    int width, height, screenWidth, screenHeight;
  } windows[] = {{900, 568, 320, 568}, {320, 900, 320, 568}, {200, 177, 100, 178}};
  for (const auto& window : windows) {
    SDL_SetWindowSize(SDL_GetWindowFromID(id), window.width, window.height);
    EXPECT_TRUE(WindowEvents::Poll());
    EXPECT_EQ(Screen::Width(), window.screenWidth);
    EXPECT_NEAR(Screen::Height(), window.screenHeight, 1);

    SDL_Event press{};
    press.type = SDL_MOUSEBUTTONDOWN;
    press.button.windowID = id;
    press.button.button = SDL_BUTTON_LEFT;
    press.button.x = window.width / 2;
    press.button.y = window.height / 2 + 10;
    SDL_PushEvent(&press);
    EXPECT_TRUE(WindowEvents::Poll());
    Frame::Run(0.1);
    ASSERT_EQ(Input::TouchCount(), 1);
    const Vector2 touch = Input::Touches()[0].position;
    EXPECT_NEAR(touch.x, window.screenWidth / 2, 1);
    // SDL counts y downwards and touches count it upwards. In the 900 by 568 window the press at
    // (450, 294) becomes (160, 274), as the bar of 290 is taken off x.
    EXPECT_NEAR(touch.y, window.screenHeight / 2 - 10, 1);
    // Lets the touch go, so that the next window again finds exactly one.
    Input::Release();
    Frame::Run(0.1);

    const Image shown = Engine::Picture();
    const auto colour = [&](int x, int y) { return shown.At(x, y).r; };
    EXPECT_EQ(colour(window.width / 2, window.height / 2), 90);
    if (window.width > window.screenWidth) EXPECT_EQ(colour(5, window.height / 2), 0);
    if (window.height > window.screenHeight) EXPECT_EQ(colour(window.width / 2, 5), 0);
  }
  Engine::Stop();
}

}  // namespace
}  // namespace engine
