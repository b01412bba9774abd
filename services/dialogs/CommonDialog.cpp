/*
 * Shows a question with up to three buttons and hands the number of the pressed one to the caller.
 * The forms of Open and Open2 end in Show, which stores the callback and pushes the back key
 * handler. The button methods end in Finish, which takes that handler away, puts the dialog out of
 * sight and then calls back. YieldOpen is the one-button form for routines: its callback sets a
 * flag that WaitForAnswer looks at in each frame.
 */
#include "services/dialogs/CommonDialog.h"

#include "engine/object/Registry.h"
#include "foundation/locale/pqLang.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/screens/Overlay.h"
#include "services/sound/SoundManager.h"

// Ask for it anew for each question: with autoDestroy set, an answer destroys the object and
// resets instance, and the next call here makes another one.
CommonDialog& CommonDialog::Instance() {
  if (!instance) instance = &CreateOverlay<CommonDialog>("Home/CommonDialog");
  return *instance;
}

void CommonDialog::Open(const std::string& title, const std::string& message, Answer callback,
                        std::string_view okLabel) {
  TitleLabel->SetText(title);
  MessageLabel->SetText(message);
  OkLabel->SetText(pqLang::T(okLabel));
  ShowButtons(1);
  // With a single button there is nothing to cancel, so the back key calls Close and gives 0, the
  // same as OK.
  Show(std::move(callback), "cancel", "Close");
}

void CommonDialog::Open2(const std::string& title, const std::string& message, Answer callback,
                         std::string_view ok2Label, std::string_view cancel2Label,
                         const std::optional<std::string>& other2Label) {
  TitleLabel->SetText(title);
  MessageLabel->SetText(message);
  Ok2Label->SetText(pqLang::T(ok2Label));
  Cancel2Label->SetText(pqLang::T(cancel2Label));
  if (other2Label) Other2Label->SetText(*other2Label);
  ShowButtons(other2Label ? 3 : 2);
  // Here the back key gives 1, as the cancel button does. The sound "button_on" is for answers 0
  // and 2; OnCloseExPushed brings its own.
  Show(std::move(callback), "button_on", "OnCloseExPushed");
}

// Texts and buttons stay as they are, but the sound and the back key become those of the single
// button, so the back key gives 0.
void CommonDialog::Open(Answer callback) { Show(std::move(callback), "cancel", "Close"); }

// All of them every time: the dialog may still be showing another question.
void CommonDialog::ShowButtons(int count) {
  OkButton->SetActive(count == 1);
  Ok2Button->SetActive(count > 1);
  Cancel2Button->SetActive(count > 1);
  Other2Button->SetActive(count > 2);
}

void CommonDialog::Show(Answer callback, const char* sound, const char* backKey) {
  Owner().SetActive(true);
  isAsking_ = true;
  Callback = std::move(callback);
  se_left_button = sound;
  AndroidBackKeyManager::Pop(Owner());  // of the question that this one replaces
  // The name is looked up when the key is pressed, so it has to match an operation in Register.
  AndroidBackKeyManager::Push(Owner(), backKey);
}

engine::RoutineHandle CommonDialog::YieldOpen(std::string title, std::string message,
                                              std::string okLabel) {
  Owner().SetActive(true);
  yielding = true;
  return StartRoutine(WaitForAnswer(std::move(title), std::move(message), std::move(okLabel)));
}

// The strings are taken by value because the routine runs on in later frames, when the caller's
// own may be gone.
engine::Routine CommonDialog::WaitForAnswer(std::string title, std::string message,
                                            std::string okLabel) {
  // Shared between this routine and the callback that the dialog stores, since either may outlive
  // the other.
  const auto isFinished = std::make_shared<bool>(false);
  Open(
      title, message, [isFinished](int) { *isFinished = true; }, okLabel);
  while (!*isFinished) co_await engine::NextFrame();
  yielding = false;
  Owner().SetActive(false);
}

void CommonDialog::Close() { Finish(0, se_left_button); }

void CommonDialog::OnCloseExPushed() { Finish(1, "cancel"); }

void CommonDialog::OnOtherPushed() { Finish(2, se_left_button); }

// The order matters: the handler is popped while the owner is still there, and the callback runs
// last, so that it finds the dialog closed and may open the next question.
void CommonDialog::Finish(int answer, const std::string& sound) {
  AndroidBackKeyManager::Pop(Owner());
  isAsking_ = false;
  SoundManager::PlaySE(sound);
  if (!yielding) Owner().SetActive(false);
  if (autoDestroy) {
    Owner().Destroy();
    // Reset before the callback runs, so that Instance() in it makes a new dialog and does not
    // return the one that is being destroyed.
    instance = nullptr;
  }
  // It may open the dialog again, and with that replace itself.
  const Answer callback = Callback;
  if (callback) callback(answer);
}

void CommonDialog::Register() {
  using Text = const std::string&;
  using Caption = std::string_view;
  // Open and Open2 are overloaded, so engine::Taking picks each form by its parameter types, and
  // both forms are registered under one name.
  engine::Registry::Class<CommonDialog, engine::Component>("CommonDialog")
      .ForScripts()
      .Property<&CommonDialog::Instance>("Instance")
      .Operations<&CommonDialog::GetInstance>()
      .Fields<&CommonDialog::OkButton, &CommonDialog::OkLabel, &CommonDialog::Ok2Button,
              &CommonDialog::Ok2Label, &CommonDialog::Cancel2Button, &CommonDialog::Cancel2Label,
              &CommonDialog::Other2Button, &CommonDialog::Other2Label, &CommonDialog::TitleLabel,
              &CommonDialog::MessageLabel, &CommonDialog::CloseButton, &CommonDialog::CloseButtonEx,
              &CommonDialog::autoDestroy, &CommonDialog::yielding, &CommonDialog::se_left_button,
              &CommonDialog::Callback>()
      .Operation<engine::Taking<Text, Text, Answer, Caption>(&CommonDialog::Open)>("Open")
      .Operation<engine::Taking<Answer>(&CommonDialog::Open)>("Open")
      .Operation<engine::Taking<Text, Text, Answer, Caption, Caption>(&CommonDialog::Open2)>(
          "Open2")
      .Operation<engine::Taking<Text, Text, Answer, Caption, Caption,
                                const std::optional<std::string>&>(&CommonDialog::Open2)>("Open2")
      .Operations<&CommonDialog::YieldOpen, &CommonDialog::OnClosePushed, &CommonDialog::Close,
                  &CommonDialog::OnCloseExPushed, &CommonDialog::OnOtherPushed>();
}
