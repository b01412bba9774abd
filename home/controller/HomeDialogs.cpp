/*
 * Opens the common message box, with one button that closes it or with yes and no, and passes the
 * answer on to the caller's function.
 */
#include "home/controller/HomeDialogs.h"

#include "masterdata/formats/StringManager.h"
#include "services/dialogs/CommonDialog.h"

void HomeDialogs::Tell(const std::string& title, const std::string& message,
                       std::function<void()> closed) {
  const auto answered = [closed = std::move(closed)](int) {
    if (closed) closed();
  };
  CommonDialog::Instance().Open(title, message, answered, "閉じる");
}

void HomeDialogs::Ask(const std::string& title, const std::string& message,
                      std::function<void()> yes) {
  const auto answered = [yes = std::move(yes)](int answer) {
    // Answer 0 is the first button, yes; others do nothing. Unlike closed, yes must hold a
    // function.
    if (answer == 0) yes();
  };
  CommonDialog::Instance().Open2(title, message, answered, StringManager::T("System:YES"),
                                 StringManager::T("System:NO"));
}
