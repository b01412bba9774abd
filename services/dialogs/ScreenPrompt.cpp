/*
 * Asks for a line of text in a window of the scene, with a coroutine that looks at the keys once a
 * frame. Ask starts Question, which waits for its turn, builds an OpenPrompt and calls TakeTyped
 * until a caption has been noted as pressed. The OpenPrompt holds the turn and the typing mode for
 * as long as it exists: its constructor takes both and its destructor gives them back.
 */
#include "services/dialogs/ScreenPrompt.h"

#include <memory>
#include <optional>
#include <utility>

#include "engine/frame/Schedule.h"
#include "engine/input/Input.h"
#include "engine/resource/Resources.h"
#include "engine/screen/Camera.h"
#include "engine/script/LuaState.h"
#include "engine/ui/Button.h"
#include "services/widgets/Parts.h"

namespace {

// The window, while the player types.
class OpenPrompt {
 public:
  OpenPrompt(engine::SceneObject& parent, const engine::PromptQuestion& question)
      : window_(engine::Resources::Create("Common/TextPrompt", &parent)), text_(question.text) {
    parts::SetText(*window_, "Window/Title/Label", question.title);
    parts::SetText(*window_, "Window/Message", question.message);
    for (const std::string& caption : question.buttons) {
      // A caption without a button in the layout is passed over, yet the keys can still answer
      // with it.
      auto* button = parts::Find<engine::Button>(*window_, "Window/Buttons/" + caption);
      // The callback shares pressed_ instead of pointing to the prompt, so a click that comes
      // after the prompt has ended still writes to living memory.
      if (button) button->clicked.Add([pressed = pressed_, caption] { *pressed = caption; });
    }
    if (!question.buttons.empty()) {
      first_ = question.buttons.front();
      last_ = question.buttons.back();
    }
    engine::Input::SetTyping(true);
    isAny = true;
    Show();
  }

  ~OpenPrompt() {
    engine::Input::SetTyping(false);
    isAny = false;
    // The window may have gone with its parent already.
    if (window_) window_->Destroy();
  }

  // A copy would end the typing mode and free the turn when it is destroyed, while the first
  // prompt still stands.
  OpenPrompt(const OpenPrompt&) = delete;
  OpenPrompt& operator=(const OpenPrompt&) = delete;

  static inline bool isAny = false;  // one at a time

  // The caption of the pressed button, once there is one.
  const std::optional<std::string>& Pressed() const { return *pressed_; }
  const std::string& Text() const { return text_; }

  void TakeTyped() {
    // Escape is read after this and wins when both keys fall in one frame. Without any captions
    // the answer is an empty one, which still counts as pressed.
    if (engine::Input::TypeInto(text_)) *pressed_ = first_;
    // To all others the keys read as up meanwhile.
    engine::Input::SetTyping(false);
    if (engine::Input::IsKeyUp(engine::Key::Escape)) *pressed_ = last_;
    engine::Input::SetTyping(true);
    if (!engine::Input::TypedText().empty()) Show();
  }

 private:
  void Show() {
    const std::string shown = text_ + "_";
    // Handed over as the label shows it, "abc" as "abc_", but empty rather than a lone "_" when
    // nothing is typed.
    engine::LuaState::WithholdTyped(text_.empty() ? "" : shown);  // it may be a moving code
    if (window_) parts::SetText(*window_, "Window/Field/Label", shown);
  }

  engine::Ref<engine::SceneObject> window_;
  std::string text_;
  std::string first_, last_;  // the buttons that the return key and the escape key stand for
  const std::shared_ptr<std::optional<std::string>> pressed_ =
      std::make_shared<std::optional<std::string>>();
};

// Takes its parameters by value, because the coroutine goes on after the caller's own objects are
// gone.
engine::Routine Question(engine::Ref<engine::SceneObject> parent, engine::PromptQuestion question,
                         engine::TextPrompt::Answer answer) {
  std::string text, button;
  while (OpenPrompt::isAny) co_await engine::NextFrame();
  {
    OpenPrompt prompt(*parent, question);
    while (!prompt.Pressed()) {
      co_await engine::NextFrame();
      prompt.TakeTyped();
    }
    // Both live in the prompt, so they are copied out before the block ends it. By the time the
    // answer is called the turn is free, and the answer may ask the next question.
    text = prompt.Text();
    button = *prompt.Pressed();
  }
  answer(text, button);
}

}  // namespace

void ScreenPrompt::Ask(engine::PromptQuestion question, Answer answer) {
  const engine::Camera* camera = engine::Camera::ForWidgets();
  // The window hangs below the camera's owner; without a camera the base class asks instead.
  if (!camera) return TextPrompt::Ask(std::move(question), std::move(answer));
  engine::Schedule::StartForScene(
      Question(&camera->Owner(), std::move(question), std::move(answer)));
}
