#pragma once

// Plain windows for developers, drawn over everything else. A component that derives from GuiWindow
// describes its window anew in every frame; what stands there is laid out from the top downward.
//
//   void OnGui() override {
//     Gui::Label("State: " + state);
//     Gui::BeginRow();
//     Gui::TextField(name, 120);
//     if (Gui::Button("Create")) Create(name);
//     Gui::EndRow();
//   }
//
// All sizes are pixels of the screen.

#include <string>
#include <string_view>

#include "engine/draw/DrawList.h"
#include "engine/object/Component.h"

namespace engine {

class GuiWindow : public Component {
 public:
  void OnEnable() override;
  void OnDisable() override;
  virtual void OnGui() = 0;
};

class Gui {
 public:
  static constexpr int kFontSize = 20;

  // Stands where it is told, x and y from the upper left corner of the screen; what follows is laid
  // out from there.
  static void Box(Rect place, std::string_view caption);
  static void Label(std::string_view text, int fontSize = kFontSize);
  // Takes the rest of the screen, and shows as much of the text's end as has room there.
  static void Tail(std::string_view text);
  // True in the frame in which it is clicked.
  static bool Button(std::string_view text);
  static bool Button(std::string_view text, float width, float height);
  static void Toggle(bool& value, std::string_view text);
  // A click lets it take what is typed.
  static void TextField(std::string& text, float width);

  // Side by side until EndRow.
  static void BeginRow();
  static void EndRow();

  // For the frame: all windows that are there.
  static void Draw(DrawList& list);

 private:
  struct Pass;
  static Pass& Now();
};

}  // namespace engine
