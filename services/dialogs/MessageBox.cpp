/*
 * Turns notices and questions into calls on CommonDialog, and the number of the pressed button
 * back into a plain callback. The overloads with an owner wrap their action in WhileLives and go
 * on to those without. Ask is a Choose that drops the answer no.
 */
#include "services/dialogs/MessageBox.h"

#include "services/dialogs/CommonDialog.h"

namespace {

MessageBox::Action WhileLives(MessageBox::Owner owner, MessageBox::Action action) {
  return [owner, action = std::move(action)] {
    // Looked at when the button is pressed, not when the box opens, since the owner may go while
    // the box stands.
    if (owner) action();
  };
}

}  // namespace

// Without a title code, "System:ARM_SOLD" takes its title from "System:ARM_SOLD_TITLE". The
// arguments go into the message only.
MessageBox::Text::Text(const std::string& code, StringManager::ArgumentList arguments,
                       std::string_view titleCode)
    : title(StringManager::T(titleCode.empty() ? code + "_TITLE" : std::string(titleCode))),
      message(StringManager::T(code, arguments)) {}

MessageBox::Text MessageBox::Ready(const std::string& title, const std::string& message) {
  Text text;
  text.title = title;
  text.message = message;
  return text;
}

void MessageBox::Tell(const Text& text, Action closed) {
  const auto answered = [closed = std::move(closed)](int) {
    if (closed) closed();
  };
  CommonDialog::Instance().Open(text.title, text.message, answered, "閉じる");
}

void MessageBox::Tell(const Text& text, Owner owner, Action closed) {
  Tell(text, WhileLives(owner, std::move(closed)));
}

void MessageBox::Ask(const Text& text, Action yes) {
  Choose(text, [yes = std::move(yes)](bool isYes) {
    if (isYes) yes();
  });
}

void MessageBox::Ask(const Text& text, Owner owner, Action yes) {
  Ask(text, WhileLives(owner, std::move(yes)));
}

void MessageBox::Choose(const Text& text, std::function<void(bool)> answered) {
  // Answer 0 is the first caption; every other number counts as no.
  const auto chosen = [answered = std::move(answered)](int answer) { answered(answer == 0); };
  CommonDialog::Instance().Open2(text.title, text.message, chosen, "はい", "いいえ");
}
