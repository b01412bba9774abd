/*
 * Starts the engine with a real window on SDL's dummy drivers and checks the ways it can end: a
 * request to quit, signals, a lost display and a hanging sound device. A QuitCounter in the scene
 * shows that components hear OnQuit each time. The cases that end the process run in a child
 * process, where exit code and error output are checked.
 */
#include <csignal>
#include <cstdlib>
#include <iostream>

#include <dlfcn.h>
#include <fcntl.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include "engine/Engine.h"
#include "engine/device/Desktop.h"
#include "engine/device/Devices.h"
#include "engine/frame/Schedule.h"
#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"

namespace engine {
namespace {

// The count is static and goes on over several runs. It is printed because a child process can
// tell the test its count only through its error output.
struct QuitCounter : Component {
  static inline int quits = 0;
  void OnQuit() override { std::cerr << "quit " << ++quits << '\n'; }
};

TEST(DesktopTest, AWindowBringsTheServicesOfTheMachineUntilItCloses) {
  ::setenv("SDL_VIDEODRIVER", "dummy", 1);
  ::setenv("SDL_AUDIODRIVER", "dummy", 1);
  Engine::Start(Engine::Display::Window, "Test", 320, 568);
  Devices::Get().clipboard->SetText("code \u3042");
  EXPECT_EQ(Devices::Get().clipboard->Text(), "code \u3042");
  // Other schemes, an option, an empty text, a space, a line break and a scheme without an address
  // must all be refused.
  for (const char* address : {"file:///etc/hostname", "tavrolin://shop", "--help", "",
                              "https://a b", "https://a\n", "HTTPS"}) {
    EXPECT_FALSE(Devices::Get().app->OpenAddress(address)) << address;
  }

  Registry::Class<QuitCounter, Component>("QuitCounter");
  SceneObject::Create("Counter")->Add<QuitCounter>();
  Engine::SetTargetFrameRate(-1);
  Devices::Get().app->Quit();
  EXPECT_EQ(Engine::Run(), 0);
  EXPECT_EQ(QuitCounter::quits, 1);

  Devices::Get().app = std::make_unique<App>();
  for (const int signal : {SIGTERM, SIGHUP}) {
    // Raised from a scheduled call, so that the signal arrives while Run is at work.
    Schedule::CallUnscaled(0.001, [=] { std::raise(signal); });  // closes the window
    EXPECT_EQ(Engine::Run(), 0);
  }
  EXPECT_EQ(QuitCounter::quits, 3);

  using Handler = int (*)(void* display);
  // Looked up at run time, so the test need not link Xlib itself. Setting a handler returns the
  // one before it, which is how the engine's own handler is got hold of and then called as Xlib
  // would.
  const auto setHandler =
      reinterpret_cast<Handler (*)(Handler)>(dlsym(RTLD_DEFAULT, "XSetIOErrorHandler"));
  const Handler displayHasGone = setHandler(nullptr);
  // Three quits have happened here, so the child prints the fourth; the count in this process
  // stays 3.
  EXPECT_EXIT(displayHasGone(nullptr), testing::ExitedWithCode(1), "quit 4");
  Engine::Stop();
  EXPECT_FALSE(Devices::Get().app->OpenAddress("https://game/"));
}

TEST(DesktopTest, ASoundServerThatHangsDoesNotKeepTheGame) {
  int sound[2];
  ASSERT_EQ(::pipe(sound), 0);
  ::fcntl(sound[1], F_SETPIPE_SZ, 1);  // nobody reads it, so the first sound waits for ever
  // SDL's disk driver writes the sound to the named file, here the full pipe. The game must still
  // tell its components and leave with code 1.
  const auto play = [&] {
    ::setenv("SDL_VIDEODRIVER", "dummy", 1);
    ::setenv("SDL_AUDIODRIVER", "disk", 1);
    ::setenv("SDL_DISKAUDIOFILE", ("/dev/fd/" + std::to_string(sound[1])).c_str(), 1);
    Engine::Start(Engine::Display::Window, "Test", 320, 568);
    SceneObject::Create("Counter")->Add<QuitCounter>();
    Devices::Get().app->Quit();
    Engine::Run();
  };
  EXPECT_EXIT(play(), testing::ExitedWithCode(1), "quit");
}

}  // namespace
}  // namespace engine
