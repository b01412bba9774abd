#pragma once

#include "engine/device/TextPrompt.h"

namespace engine {

// A plain text box over the game's screen, for machines with a keyboard. One question is asked at a
// time. A question that stands when the scene ends goes with it, unanswered, as do those who asked.
class ScreenPrompt : public TextPrompt {
 public:
  void Ask(PromptQuestion question, Answer answer) override;
};

}  // namespace engine
