#pragma once

#include <memory>
#include <string>

#include "engine/draw/DrawList.h"

namespace engine {

// A window, and what draws in it: the graphics card, or an ImageRenderer where there is none.
class WindowRenderer : public Renderer {
 public:
  // The screen fits into the window, whatever size players give that. Throws Error when there is no
  // display. Tests: without `paints`, everything is done as for a card.
  WindowRenderer(const std::string& title, int width, int height, bool paints = true);
  ~WindowRenderer() override;

  void Draw(const DrawList& list, Colour32 background) override;
  // Of the window, in pixels.
  int Width() const;
  int Height() const;
  bool HasCard() const;           // false where the processor does all drawing
  bool SetVerticalSync(bool on);  // false when the screen cannot
  void SetFullScreen(bool on);
  void SetIcon(Image icon);  // among the desktop's windows
  void Hide();
  // Reads the last frame back: for tests and screenshots.
  Image Picture() const;

 private:
  struct Parts;
  std::unique_ptr<Parts> parts_;
};

}  // namespace engine
