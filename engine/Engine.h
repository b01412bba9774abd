#pragma once

// The stage on which the game runs, as a whole. The program starts it, loads its first scene and
// lets it run:
//
//   Engine::Start(Engine::Display::Window, "Tavrolin");
//   Scenes::LoadAtOnce("00_Initialize");
//   return Engine::Run();
//
// Without a display it draws into an image, or not at all; a test then calls Frame::Run itself.

#include <string>
#include <string_view>

#include "engine/draw/Image.h"

namespace engine {

class Engine {
 public:
  enum class Display { Window, Image, None };

  // Lists the engine's classes and resources and takes up its services. Width and height are those
  // of the screen in pixels; the player can change a window's.
  static void Start(Display display, const std::string& title = {}, int width = 640,
                    int height = 1136);
  // Frame after frame, until the player closes the window or the game quits. Returns the exit
  // status.
  static int Run();
  static void Stop();

  static void SetIcon(std::string_view texture);  // of the window: a resource

  // Frames a second; -1 for as many as the screen shows, up to 60, or 30 without a graphics card.
  // With vertical sync each one waits for the screen.
  static void SetTargetFrameRate(int frames);
  static void SetVerticalSync(bool on);

  static Image Picture();  // of the last frame; none is drawn without a display
};

// Every class, resource kind and service that does not need a display.
void RegisterEngine();

}  // namespace engine
