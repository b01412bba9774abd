/*
 * Types into a prompt and checks the text and the button that come back. Ask opens a prompt with a
 * fixed title and message, records its answer as "text|button", and runs a frame. Keys and
 * characters go in through Input and are handled in the next Step.
 */
#include "engine/script/LuaState.h"
#include "engine/ui/Label.h"
#include "services/dialogs/ScreenPrompt.h"
#include "tests/services/dialogs/SmallScreen.h"

namespace {

using engine::Input;

class ScreenPromptTest : public SmallScreen {
 protected:
  void Ask(std::string text) {
    prompt.Ask({.title = "名前の変更", .message = "8文字まで", .text = std::move(text)},
               [this](const std::string& entered, const std::string& button) {
                 answers.push_back(entered + "|" + button);
               });
    Step();
  }

  ScreenPrompt prompt;
  std::vector<std::string> answers;
};

TEST_F(ScreenPromptTest, TakesTypedTextAndTheButton) {
  Ask("Aあ");
  Input::PressKey(engine::Key::Escape);
  // Each backspace removes a whole character, although あ takes three bytes in UTF-8. So "Aあ" is
  // emptied and "Bい[-]" remains, brackets included.
  Input::Type("\b\bBい[-]");
  Step();
  // While the prompt is open it keeps the Escape key from other readers of Input.
  EXPECT_FALSE(Input::IsKeyDown(engine::Key::Escape));
  Save("prompt");
  EXPECT_TRUE(answers.empty());
  Click(*camera, "Cancel");
  Step(2);
  EXPECT_EQ(answers, std::vector<std::string>{"Bい[-]|Cancel"});
  EXPECT_EQ(camera->GetInChildren<engine::Button>(), nullptr);

  Ask("");
  // The second question waits for the first: "code" answers the first, and only the next line
  // break answers "second".
  Ask("second");
  Input::Type("code\n");
  Step();
  EXPECT_EQ(answers.back(), "code|Ok");
  Step();
  Input::Type("\n");
  Step();
  EXPECT_EQ(answers.back(), "second|Ok");
}

TEST_F(ScreenPromptTest, TheEscapeKeyLeavesIt) {
  Ask("Wren");
  Input::PressKey(engine::Key::Escape);
  Step();
  // Escape cancels on release, not on press, and the answer still carries the text.
  EXPECT_TRUE(answers.empty());
  Input::ReleaseKey(engine::Key::Escape);
  Step();
  EXPECT_EQ(answers, std::vector<std::string>{"Wren|Cancel"});
}

TEST_F(ScreenPromptTest, ScriptsDoNotReadWhatIsTyped) {
  Ask("");
  engine::LuaState lua;
  lua.Run("function Read(label) return label.text end", "test.lua");
  const auto* field = Util::FindByName(*camera, "Field");
  const engine::Ref<engine::Label> label = field->GetInChildren<engine::Label>();
  for (const char* letter : {"K", "3", "Y"}) {  // not even piece by piece
    Input::Type(letter);
    Step();
    EXPECT_EQ(engine::LuaState::Call(lua.Find("Read"), label), engine::Value("***"));
  }
  // C++ code still reads the full text, here with an underscore that nobody typed, while scripts
  // get the same three stars whatever the length.
  EXPECT_EQ(label->Text(), "K3Y_");
}

TEST_F(ScreenPromptTest, EndsWithItsScene) {
  Ask("");
  engine::Scenes::Clear();
  Step();
  Input::PressKey(engine::Key::A);
  Step();
  // A prompt that goes with its scene must give the keyboard back, and it reports no answer.
  EXPECT_TRUE(Input::IsKeyHeld(engine::Key::A));
  EXPECT_TRUE(answers.empty());
}

}  // namespace
