/*
 * Fills the options of the common dialog with translated button texts and makes them known to
 * scripts. The texts are looked up when an option is constructed, so an existing option keeps the
 * ones it was made with.
 */
#include "services/screens/DialogOption.h"

#include "engine/object/Registry.h"
#include "foundation/locale/pqLang.h"

using engine::Registry;

DialogOption::DialogOption()
    : CloseText(pqLang::T("閉じる")), OkText(pqLang::T("はい")), CancelText(pqLang::T("いいえ")) {}

// Gives a new object at each call, so a caller can change the mode or the texts without affecting
// others.
std::shared_ptr<DialogOption> DialogOption::Default() { return std::make_shared<DialogOption>(); }

void DialogOption::Register() {
  Registry::Enumeration<DialogMode>("DialogMode")
      .ForScripts()
      .Entry("Info", DialogMode::Info)
      .Entry("Confirm", DialogMode::Confirm);
  Registry::Class<DialogOption>("DialogOption")
      .ForScripts()
      .Constructor<>()
      .Property<&DialogOption::Default>("Default")
      .Fields<&DialogOption::Mode, &DialogOption::CloseText, &DialogOption::OkText,
              &DialogOption::CancelText>();
}

void DialogManagerOption::Register() {
  Registry::Class<DialogManagerOption>("DialogManagerOption")
      .ForScripts()
      .Constructor<>()
      .Fields<&DialogManagerOption::X, &DialogManagerOption::Y>();
}
