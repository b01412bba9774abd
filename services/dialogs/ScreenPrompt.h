#pragma once

#include "engine/device/TextPrompt.h"

// The game's own window for a line of text, "Common/TextPrompt", for machines with a keyboard. Its
// buttons have the names of the captions that are asked for, and say what the layout gives them to
// say. One question is asked at a time. A question that stands when the scene ends goes with it,
// unanswered, as do those who asked.
class ScreenPrompt : public engine::TextPrompt {
 public:
  void Ask(engine::PromptQuestion question, Answer answer) override;
};
