#include "engine/device/Desktop.h"

#include <algorithm>
#include <csignal>
#include <cstdlib>
#include <memory>
#include <sstream>
#include <string>

#include <SDL.h>
#include <dlfcn.h>
#include <unistd.h>

#include "engine/device/Devices.h"
#include "engine/draw/WindowRenderer.h"
#include "engine/frame/Frame.h"

namespace engine {
namespace {

// What a page or the server may ask to open. The system would run programs for other schemes.
bool IsHarmless(std::string_view address) {
  constexpr std::string_view kSchemes[] = {"https://", "http://", "mailto:"};
  const bool isKnown =
      std::any_of(std::begin(kSchemes), std::end(kSchemes),
                  [=](std::string_view scheme) { return address.starts_with(scheme); });
  const bool isPrintable =
      std::all_of(address.begin(), address.end(), [](char c) { return c > ' ' && c < 127; });
  return isKnown && isPrintable;
}

// SDL asks it to open addresses, and does not tell when there is none.
bool HasOpener() {
  const char* path = std::getenv("PATH");
  std::istringstream folders(path ? path : "");
  for (std::string folder; std::getline(folders, folder, ':');) {
    if (::access((folder + "/xdg-open").c_str(), X_OK) == 0) return true;
  }
  return false;
}

// When the player's terminal or display closes, the game ends and keeps what it has, as when the
// window is closed.
void EndWithTheSession() {
  const auto former = std::signal(SIGHUP, [](int) { std::raise(SIGTERM); });
  if (former == SIG_IGN) std::signal(SIGHUP, SIG_IGN);  // started to outlast its terminal

  // X ends a program that has lost its display, and calls this before.
  using Handler = int (*)(void* display);
  const auto setHandler =
      reinterpret_cast<Handler (*)(Handler)>(dlsym(RTLD_DEFAULT, "XSetIOErrorHandler"));
  if (!setHandler) return;
  setHandler([](void*) {
    Frame::Quit();
    std::quick_exit(1);  // the window cannot be closed any more
    return 0;
  });
}

class DesktopApp : public App {
 public:
  explicit DesktopApp(WindowRenderer& window) : window_(window) {}

  bool OpenAddress(std::string_view address) override {
    return IsHarmless(address) && HasOpener() && SDL_OpenURL(std::string(address).c_str()) == 0;
  }

  void SetNeverSleeps(bool never) override {
    never ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
  }

  void SetFullScreen(bool full) override { window_.SetFullScreen(full); }

 private:
  WindowRenderer& window_;
};

class DesktopClipboard : public Clipboard {
 public:
  void SetText(std::string_view text) override { SDL_SetClipboardText(std::string(text).c_str()); }

  std::string Text() override {
    const std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
    return text ? text.get() : "";
  }
};

}  // namespace

void UseDesktopServices(WindowRenderer& window) {
  EndWithTheSession();
  Devices& devices = Devices::Get();
  devices.app = std::make_unique<DesktopApp>(window);
  devices.clipboard = std::make_unique<DesktopClipboard>();
}

}  // namespace engine
