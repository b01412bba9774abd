/*
 * Shows a dialog through DialogManager and reports the pressed button as a stream. Open makes a
 * new stream each time; a press sends one number and completes it, while CloseFromDialogManager
 * completes it without a number.
 */
#include "services/dialogs/GenericDialog.h"

#include <algorithm>

#include "engine/object/Registry.h"
#include "engine/ui/Panel.h"
#include "services/screens/DialogManager.h"
#include "services/sound/SoundManager.h"

engine::Stream<int> GenericDialog::Open() {
  onFinish = {};
  DialogManager::Open(Owner().GetOrAdd<engine::Panel>());
  return onFinish;
}

void GenericDialog::OnButtonClick() {
  SoundManager::PlaySE("button_on");
  const auto pressed = std::find(buttons.begin(), buttons.end(), engine::Button::GetCurrent());
  // The index is the place in buttons, so the third gives 2; a button that is not listed gives -1.
  const int index = pressed == buttons.end() ? -1 : static_cast<int>(pressed - buttons.begin());
  // Taken out before Close: if that leads to CloseFromDialogManager, it finds an empty subject and
  // cannot complete this one before the index is sent.
  const engine::Subject<int> finish = std::exchange(onFinish, {});
  DialogManager::Close();
  finish.Emit(index);
  finish.Complete();
}

void GenericDialog::CloseFromDialogManager() { std::exchange(onFinish, {}).Complete(); }

void GenericDialog::Register() {
  engine::Registry::Class<GenericDialog, engine::Component>("GenericDialog")
      .Fields<&GenericDialog::buttons>()
      .Operations<&GenericDialog::Open, &GenericDialog::OnButtonClick,
                  &GenericDialog::CloseFromDialogManager>();
}
