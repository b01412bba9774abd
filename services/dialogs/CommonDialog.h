#pragma once

// The message box of the whole game: a title, a message and up to three buttons.
//
//   CommonDialog::Instance().Open2(title, message, [](int answer) { if (answer == 0) Sell(); },
//                                  "はい", "いいえ");
//
// There is one at a time, made when it is first needed, and gone once it is answered. The callback
// hears the button: 0 for OK, 1 for cancel, 2 for a third one. The back key cancels, where that is
// possible. Opening it while it is shown replaces what it says, and nobody answers the first
// caller.
//
// Captions of OK and cancel are translated; titles, messages and the third caption are shown as
// they come. A screen may also have a CommonDialog of its own in its layout, and opens it with a
// callback only.

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "engine/frame/Routine.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

class CommonDialog : public engine::Component {
 public:
  using Answer = std::function<void(int)>;

  static CommonDialog& Instance();
  static CommonDialog& GetInstance() { return Instance(); }
  static bool IsShown() { return instance && instance->isAsking_; }

  void Open(const std::string& title, const std::string& message, Answer callback,
            std::string_view okLabel);
  void Open2(const std::string& title, const std::string& message, Answer callback,
             std::string_view ok2Label, std::string_view cancel2Label) {
    Open2(title, message, std::move(callback), ok2Label, cancel2Label, std::nullopt);
  }
  void Open2(const std::string& title, const std::string& message, Answer callback,
             std::string_view ok2Label, std::string_view cancel2Label,
             const std::optional<std::string>& other2Label);
  void Open(Answer callback);  // once more, with the texts and buttons that it has
  // For routines: co_await dialog.YieldOpen(...) goes on when the player has answered.
  engine::RoutineHandle YieldOpen(std::string title, std::string message, std::string okLabel);

  // The buttons.
  void Close();  // 0
  void OnClosePushed() { Close(); }
  void OnCloseExPushed();  // 1
  void OnOtherPushed();    // 2

  engine::Ref<engine::SceneObject> OkButton;  // alone
  engine::Ref<engine::Label> OkLabel;
  engine::Ref<engine::SceneObject> Ok2Button, Cancel2Button, Other2Button;  // side by side
  engine::Ref<engine::Label> Ok2Label, Cancel2Label, Other2Label;
  engine::Ref<engine::Label> TitleLabel, MessageLabel;
  engine::Ref<engine::Button> CloseButton, CloseButtonEx;

  bool autoDestroy = true;  // when it is answered
  bool yielding = false;    // a routine waits for the answer
  std::string se_left_button = "cancel";
  Answer Callback;

  static void Register();

 private:
  void ShowButtons(int count);
  void Show(Answer callback, const char* sound, const char* backKey);
  void Finish(int answer, const std::string& sound);
  engine::Routine WaitForAnswer(std::string title, std::string message, std::string okLabel);

  static inline engine::Ref<CommonDialog> instance;
  bool isAsking_ = false;
};
