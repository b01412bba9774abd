#pragma once

#include <string>

#include "engine/object/Component.h"

// The newest three lines of what has happened. It is empty again once it has been hidden.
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
  std::string messageText;
  int viewCount = 0;  // frames until the label may change again
};
