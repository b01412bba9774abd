/*
 * Empties SDL's event queue between frames and hands on what the game uses: keys, text, fingers
 * and the left mouse button to Input, size changes to Screen, pause and focus to Frame, the wheel
 * to Touching. Positions pass through the ToScreen functions, which turn window units or finger
 * fractions into parts of the window and those into the game's pixels. What goes to Input is
 * queued there and shows after its next Sample.
 */
#include "engine/input/WindowEvents.h"

#include <optional>

#include <SDL.h>

#include "engine/draw/Screen.h"
#include "engine/frame/Frame.h"
#include "engine/input/Input.h"
#include "engine/ui/Touching.h"

namespace engine {

namespace {

// Windows count in their own units, from the top; the game in pixels, from the lower left corner of
// its screen, which stands in the middle of the window.
Vector2 ToScreen(SDL_Window* window, float partOfWidth, float partOfHeight) {
  // The parts run from 0 to 1 across the window. With a window of 1000 by 700 pixels around a
  // screen of 800 by 600, left is 100 and top 50, so the middle (0.5, 0.5) gives (400, 300) and
  // the window's top left corner (-100, 650).
  int width = Screen::Width(), height = Screen::Height();
  if (window) SDL_GetWindowSizeInPixels(window, &width, &height);
  const auto left = static_cast<float>((width - Screen::Width()) / 2);
  const auto top = static_cast<float>((height - Screen::Height()) / 2);
  return {partOfWidth * static_cast<float>(width) - left,
          static_cast<float>(Screen::Height()) + top - partOfHeight * static_cast<float>(height)};
}

Vector2 ToScreen(uint32_t windowId, int x, int y) {
  int width = 1, height = 1;
  SDL_Window* window = SDL_GetWindowFromID(windowId);
  // Mouse positions come in window units, which are not pixels on a dense display; dividing by the
  // size in the same units makes them parts.
  if (window) SDL_GetWindowSize(window, &width, &height);
  return ToScreen(window, static_cast<float>(x) / static_cast<float>(width),
                  static_cast<float>(y) / static_cast<float>(height));
}

Vector2 ToScreen(const SDL_TouchFingerEvent& finger) {
  // SDL already gives fingers as parts of the window, so nothing is divided here.
  return ToScreen(SDL_GetWindowFromID(finger.windowID), finger.x, finger.y);
}

std::optional<Key> ToKey(SDL_Keycode code) {
  // SDL names letter keys by their small letters, Key by the capitals: 'c' becomes 'C'.
  if (code >= 'a' && code <= 'z') return static_cast<Key>(code - 'a' + 'A');
  switch (code) {
    case SDLK_ESCAPE:
    case SDLK_AC_BACK:
      return Key::Escape;
    case SDLK_BACKSPACE:
      return Key::Backspace;
    case SDLK_RETURN:
    case SDLK_KP_ENTER:
      return Key::Return;
    case SDLK_SPACE:
      return Key::Space;
    case SDLK_LEFT:
      return Key::Left;
    case SDLK_RIGHT:
      return Key::Right;
    case SDLK_UP:
      return Key::Up;
    case SDLK_DOWN:
      return Key::Down;
    default:
      return {};
  }
}

void TakeKey(const SDL_KeyboardEvent& event) {
  const auto key = ToKey(event.keysym.sym);
  if (!key) return;
  // SDL's text events bring neither backspace nor return, so they are typed here, and again with
  // each repeat while the key is held; PressKey is called for the first event alone.
  if (event.type == SDL_KEYDOWN && *key == Key::Backspace) Input::Type("\b");
  if (event.type == SDL_KEYDOWN && *key == Key::Return) Input::Type("\n");
  if (event.type == SDL_KEYUP) {
    Input::ReleaseKey(*key);
  } else if (!event.repeat) {
    Input::PressKey(*key);
  }
}

void TakeWindowEvent(const SDL_WindowEvent& event) {
  switch (event.event) {
    case SDL_WINDOWEVENT_SIZE_CHANGED: {
      int width = event.data1, height = event.data2;
      if (SDL_Window* window = SDL_GetWindowFromID(event.windowID)) {
        // The event's own numbers are window units, a fallback for when the window is not found;
        // Screen is otherwise given pixels.
        SDL_GetWindowSizeInPixels(window, &width, &height);
      }
      Screen::FitInto(width, height);
      break;
    }
    case SDL_WINDOWEVENT_MINIMIZED:
      Frame::Pause(true);
      break;
    case SDL_WINDOWEVENT_RESTORED:
      Frame::Pause(false);
      break;
    case SDL_WINDOWEVENT_FOCUS_GAINED:
      Frame::Focus(true);
      break;
    case SDL_WINDOWEVENT_FOCUS_LOST:
      // The system may not tell any more when a finger leaves the screen.
      Input::CancelAll();
      Frame::Focus(false);
      break;
    default:
      break;
  }
}

}  // namespace

bool WindowEvents::Poll() {
  for (SDL_Event event; SDL_PollEvent(&event);) {
    switch (event.type) {
      case SDL_QUIT:
        return false;
      case SDL_WINDOWEVENT:
        TakeWindowEvent(event.window);
        break;
      case SDL_APP_WILLENTERBACKGROUND:
        Frame::Pause(true);
        break;
      case SDL_APP_DIDENTERFOREGROUND:
        Frame::Pause(false);
        break;
      case SDL_KEYDOWN:
      case SDL_KEYUP:
        TakeKey(event.key);
        break;
      case SDL_TEXTINPUT:
        Input::Type(event.text.text);
        break;
      // Fingers are also reported as a mouse, which is left out.
      case SDL_MOUSEMOTION:
        // Otherwise one finger would show as two touches, its own and kMouse.
        if (event.motion.which == SDL_TOUCH_MOUSEID) break;
        Input::Move(ToScreen(event.motion.windowID, event.motion.x, event.motion.y));
        break;
      case SDL_MOUSEBUTTONDOWN:
      case SDL_MOUSEBUTTONUP:
        if (event.button.which == SDL_TOUCH_MOUSEID || event.button.button != SDL_BUTTON_LEFT)
          break;
        if (event.type == SDL_MOUSEBUTTONDOWN) {
          Input::Press(ToScreen(event.button.windowID, event.button.x, event.button.y));
        } else {
          // A release brings no position: the touch ends where the last press or move left it.
          Input::Release();
        }
        break;
      case SDL_MOUSEWHEEL:
        Touching::TurnWheel(event.wheel.preciseY);
        break;
      case SDL_FINGERDOWN:
        Input::Press(ToScreen(event.tfinger), event.tfinger.fingerId);
        break;
      case SDL_FINGERMOTION:
        Input::Move(ToScreen(event.tfinger), event.tfinger.fingerId);
        break;
      case SDL_FINGERUP:
        Input::Release(event.tfinger.fingerId);
        break;
      default:
        break;
    }
  }
  return true;
}

}  // namespace engine
