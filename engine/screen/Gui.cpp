/*
 * Draws developer windows and handles their input in the same pass. Enabled windows enter a list,
 * and in each frame Draw calls their OnGui, whose controls take a place at the pen, add rectangles
 * and text, and answer from the first touch at once. The static Pass carries the pen, open rows,
 * active text field and start of the touch from call to call. Controls that draw need its list,
 * which is set only while Draw runs.
 */
#include "engine/screen/Gui.h"

#include <algorithm>
#include <limits>
#include <vector>

#include "engine/draw/Screen.h"
#include "engine/draw/TextLayout.h"
#include "engine/frame/Callback.h"
#include "engine/input/Input.h"

namespace engine {

namespace {

constexpr float kGap = 6;
constexpr Colour32 kPlate{30, 30, 40, 200}, kControl{70, 80, 110, 230}, kHeld{120, 140, 190, 240};
constexpr Colour32 kText{255, 255, 255, 255};

std::vector<Ref<GuiWindow>>& Windows() {
  static std::vector<Ref<GuiWindow>> windows;
  return windows;
}

// From pixels of a touch to pixels from the top.
Vector2 Place(Vector2 touch) { return {touch.x, static_cast<float>(Screen::Height()) - touch.y}; }

}  // namespace

struct Gui::Pass {
  DrawList* list = nullptr;
  Vector2 pen;
  float left = 0;
  float rowHeight = 0;
  int rows = 0;  // that are open
  // Numbers the text fields in the order of their calls. The active one is remembered by this
  // number, so fields should be described in the same order in each frame.
  int fields = 0;
  int activeField = -1;
  Vector2 pressed{-1, -1};  // where the present touch began

  Rect Next(float width, float height) {
    const Rect place{pen.x, pen.y, width, height};
    // In a row the pen moves right and the tallest control is noted; otherwise it moves down, by
    // 38 pixels for a control 32 high.
    if (rows > 0) {
      pen.x += width + kGap;
      rowHeight = std::max(rowHeight, height);
    } else {
      pen.y += height + kGap;
    }
    return place;
  }

  void Write(std::string_view text, Rect place, int size) const {
    std::vector<Vertex> quads;
    TextLayout::Fill(text, {.size = size}, {.colour = kText}, quads);
    for (Vertex& vertex : quads) {
      // Only the corner of `place` counts. The text is turned over in y, and its texture with it.
      vertex.position = {place.x + vertex.position.x, place.y - vertex.position.y};
      vertex.texture.y = 1 - vertex.texture.y;
    }
    std::ranges::copy(quads, list->Add(GlyphSheet::Sheet(), quads.size()).begin());
  }

  bool IsHeld(Rect place) const {
    // The touch must have begun here and still be here, so a finger that slides in from elsewhere
    // presses nothing.
    return !Input::Touches().empty() && place.Contains(pressed) &&
           place.Contains(Place(Input::Touches()[0].position));
  }
  bool IsClicked(Rect place) const {
    return IsHeld(place) && Input::Touches()[0].phase == TouchPhase::Ended;
  }
};

Gui::Pass& Gui::Now() {
  static Pass pass;
  return pass;
}

void GuiWindow::OnEnable() { Windows().emplace_back(this); }
void GuiWindow::OnDisable() { std::erase(Windows(), Ref<GuiWindow>(this)); }

void Gui::Box(Rect place, std::string_view caption) {
  Pass& pass = Now();
  pass.list->AddRect(nullptr, place, kPlate);
  pass.pen = {place.x + kGap, place.y + kGap};
  pass.left = pass.pen.x;
  Label(caption);
}

void Gui::Label(std::string_view text, int fontSize) {
  Pass& pass = Now();
  const Vector2 size = TextLayout::Measure(text, {.size = fontSize});
  // Text that measures lower than the font size still takes up a full line.
  pass.Write(text, pass.Next(size.x, std::max(size.y, static_cast<float>(fontSize))), fontSize);
}

void Gui::Tail(std::string_view text) {
  const TextStyle style{.size = kFontSize};
  const Vector2 pen = Now().pen;
  std::string wrapped;
  TextLayout::Wrap(text, style, Screen::Width() - static_cast<int>(pen.x + kGap),
                   std::numeric_limits<int>::max(), wrapped);
  // The step from one line to the next, which the height of a single line need not equal.
  const float lineHeight = TextLayout::Measure("A\nA", style).y - TextLayout::Measure("A", style).y;
  const auto room = static_cast<int>((static_cast<float>(Screen::Height()) - pen.y) / lineHeight);
  std::string_view shown = wrapped;
  // Lines are one more than breaks: with 10 lines and room for 4, six are dropped from the front.
  // At least one line stays.
  for (auto breaks = std::ranges::count(shown, '\n'); breaks >= std::max(room, 1); --breaks) {
    shown.remove_prefix(shown.find('\n') + 1);
  }
  Label(shown);
}

bool Gui::Button(std::string_view text) {
  const Vector2 size = TextLayout::Measure(text, {.size = kFontSize});
  return Button(text, size.x + 4 * kGap, kFontSize + 2 * kGap);
}

bool Gui::Button(std::string_view text, float width, float height) {
  Pass& pass = Now();
  const Rect place = pass.Next(width, height);
  pass.list->AddRect(nullptr, place, pass.IsHeld(place) ? kHeld : kControl);
  const Vector2 size = TextLayout::Measure(text, {.size = kFontSize});
  // A caption that is too large is left out, but the button still works.
  if (size.x <= width && kFontSize <= height) {
    pass.Write(text, {place.x + (width - size.x) / 2, place.y + (height - kFontSize) / 2, 0, 0},
               kFontSize);
  }
  return pass.IsClicked(place);
}

void Gui::Toggle(bool& value, std::string_view text) {
  if (Button(std::string(value ? "■ " : "□ ").append(text))) value = !value;
}

void Gui::TextField(std::string& text, float width) {
  Pass& pass = Now();
  const Rect place = pass.Next(width, kFontSize + 2 * kGap);
  const int number = pass.fields++;
  // Comes before the typing, so the clicked field takes input in this very frame.
  if (pass.IsClicked(place)) pass.activeField = number;
  const bool isActive = pass.activeField == number;
  if (isActive && Input::TypeInto(text)) pass.activeField = -1;
  pass.list->AddRect(nullptr, place, isActive ? kHeld : kControl);
  pass.Write(text + (isActive ? "_" : ""), {place.x + kGap, place.y + kGap, 0, 0}, kFontSize);
}

void Gui::BeginRow() { ++Now().rows; }

void Gui::EndRow() {
  Pass& pass = Now();
  // Only the end of the outermost row moves the pen down; inner rows continue on the same line.
  if (--pass.rows > 0) return;
  pass.pen = {pass.left, pass.pen.y + pass.rowHeight + kGap};
  pass.rowHeight = 0;
}

void Gui::Draw(DrawList& list) {
  if (Windows().empty()) return;
  Pass& pass = Now();
  pass.list = &list;
  pass.fields = 0;
  if (!Input::Touches().empty() && Input::Touches()[0].phase == TouchPhase::Began) {
    pass.pressed = Place(Input::Touches()[0].position);
  }
  // A copy, because OnGui may enable or disable windows and so change the list during the loop.
  const std::vector<Ref<GuiWindow>> windows = Windows();
  for (const Ref<GuiWindow>& window : windows) {
    if (!window) continue;
    pass.pen = {kGap, kGap};
    pass.left = kGap;
    // Keeps a row that one window left open from affecting the next.
    pass.rows = 0;
    pass.rowHeight = 0;
    Guarded("OnGui", &window->Owner(), [&] { window->OnGui(); });
  }
  pass.list = nullptr;
}

}  // namespace engine
