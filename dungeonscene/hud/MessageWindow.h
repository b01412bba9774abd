#pragma once

#include <string>

#include "engine/object/Component.h"

namespace engine {
class Label;
}

// The newest three lines of what has happened, on a plate that is only as tall as they are. It is
// empty again once it has been hidden.
class MessageWindow : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> labelObject;

  const std::string& MessageText() const { return messageText; }
  void SetMessageText(const std::string& text);
  void SetMessageText28(const std::string& text);  // in the wider lines of party battles

  void OnFrame() override;
  void OnDisable() override;
  static void Register();

 private:
  void FillEmptyPlate();  // at once: nobody should see it without words
  void ShowText();
  void FitPlate(engine::Label& label);

  std::string messageText;
  int viewCount = 0;   // 30ths of a second until the label may change again
  int fullHeight = 0;  // of the plate, as the layout has it
};
