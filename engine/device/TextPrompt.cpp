/*
 * Turns down every question by posting an answer of "Cancel" together with the text that was
 * offered.
 */
#include "engine/device/TextPrompt.h"

#include <utility>

#include "engine/device/DeviceEvent.h"

namespace engine {

void TextPrompt::Ask(PromptQuestion question, Answer answer) {
  DeviceEvents::Post(
      [text = std::move(question.text), answer = std::move(answer)] { answer(text, "Cancel"); });
}

}  // namespace engine
