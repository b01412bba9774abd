/*
 * Drives the text prompt drawn by the engine itself through typed keys and presses, one frame at a
 * time. Input takes effect in the next Step, and answers gather in a list as text and button.
 */
#include "engine/device/ScreenPrompt.h"
#include "engine/input/Input.h"
#include "tests/engine/ui/SampleScreen.h"

namespace engine {
namespace {

class ScreenPromptTest : public SampleScreen {
 protected:
  static void Step() { Frame::Run(1.0 / 60); }

  void Ask(std::string text) {
    prompt.Ask(
        {.title = "Change the name", .message = "Up to 8 characters", .text = std::move(text)},
        [this](const std::string& entered, const std::string& button) {
          answers.push_back(entered + "|" + button);
        });
    Step();
  }

  ScreenPrompt prompt;
  std::vector<std::string> answers;
};

TEST_F(ScreenPromptTest, TakesTypedTextAndTheButton) {
  Ask("A\u3042");
  Input::PressKey(Key::Escape);
  // The two backspaces remove whole characters, the second of them being three bytes long in
  // UTF-8.
  Input::Type("\b\bB\u3044[-]");
  Step();
  // While the prompt is open, the game does not see the key.
  EXPECT_FALSE(Input::IsKeyDown(Key::Escape));
  SavePicture("prompt", Shown());
  EXPECT_TRUE(answers.empty());
  Input::Press({320 + 125, 568 - 130});  // the right button
  Step();
  Input::Release();
  Step();
  Step();
  EXPECT_EQ(answers, std::vector<std::string>{"B\u3044[-]|Cancel"});
  EXPECT_EQ(Scenes::Find("TextPrompt"), nullptr);

  Ask("");
  // Asked while the first question is still open, this one waits its turn and is answered by the
  // second line break.
  Ask("second");
  Input::Type("code\n");
  Step();
  EXPECT_EQ(answers.back(), "code|Ok");
  Step();
  Input::Type("\n");
  Step();
  EXPECT_EQ(answers.back(), "second|Ok");
}

TEST_F(ScreenPromptTest, EndsWithItsScene) {
  Ask("");
  Scenes::Clear();
  Step();
  Input::PressKey(Key::A);
  Step();
  // The prompt went with its scene without an answer, and keys reach the game again.
  EXPECT_TRUE(Input::IsKeyHeld(Key::A));
  EXPECT_TRUE(answers.empty());
}

}  // namespace
}  // namespace engine
