#pragma once

#include <functional>
#include <string>
#include <vector>

namespace engine {

struct PromptQuestion {
  std::string title;
  std::string message;
  std::string text;  // stands in the edit field at first
  std::vector<std::string> buttons = {"Ok", "Cancel"};
};

// Asks the player for a line of text.
class TextPrompt {
 public:
  // Gets the entered text and the caption of the pressed button.
  using Answer = std::function<void(const std::string& text, const std::string& button)>;

  virtual ~TextPrompt() = default;

  // Answers exactly once, in a later frame. Where nobody can type, "Cancel" with the text
  // unchanged.
  virtual void Ask(PromptQuestion question, Answer answer);
};

}  // namespace engine
