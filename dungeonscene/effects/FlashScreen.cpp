/*
 * Tints the screen by colouring one sprite and hiding it again after a number of beats. OnStart
 * makes the component reachable through Instance and hides the sprite; Flash reads the colour,
 * shows the sprite and starts CloseAfter, which ends in Close.
 */
#include "dungeonscene/effects/FlashScreen.h"

#include <charconv>

#include "engine/frame/Beats.h"
#include "engine/object/Registry.h"
#include "engine/ui/Widget.h"

void FlashScreen::OnStart() {
  instance = this;
  Close();
}

void FlashScreen::Flash(std::string_view rgba, int frame) {
  if (rgba.starts_with('#')) rgba.remove_prefix(1);
  if (rgba.size() != 6 && rgba.size() != 8) return;
  uint32_t bits = 0;
  const char* end = rgba.data() + rgba.size();
  if (std::from_chars(rgba.data(), end, bits, 16).ptr != end) return;
  // Six digits get full opacity: FF8000 becomes FF8000FF, so red is 255/255 = 1 and green 128/255,
  // about 0.5.
  if (rgba.size() == 6) bits = bits << 8 | 0xFF;
  const auto part = [bits](int shift) { return static_cast<float>(bits >> shift & 0xFF) / 255; };
  spriteObject->GetOrAdd<engine::Widget>().SetColour({part(24), part(16), part(8), part(0)});
  spriteObject->SetActive(true);
  StartRoutine(CloseAfter(frame));
}

engine::Routine FlashScreen::CloseAfter(int frames) {
  // The test follows the wait, so even a count of 0 shows for one frame.
  do {
    co_await engine::NextFrame();
    frames -= engine::Beats::Passed();
  } while (frames > 0);
  Close();
}

void FlashScreen::Close() {
  spriteObject->SetActive(false);
  spriteObject->GetOrAdd<engine::Widget>().SetAlpha(0);
}

void FlashScreen::Register() {
  engine::Registry::Class<FlashScreen, engine::Component>("FlashScreen")
      .Fields<&FlashScreen::spriteObject>()
      .Property<&FlashScreen::Instance>("Instance")
      .Operations<&FlashScreen::Flash, &FlashScreen::Close>();
}
