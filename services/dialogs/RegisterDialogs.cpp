/*
 * Gathers the registration of the dialog components in one call. A new component with a Register
 * of its own needs a line here too; MessageBox, ScreenPrompt and pqLocaleDialog have none and so
 * do not appear.
 */
#include "services/dialogs/RegisterDialogs.h"

#include "services/dialogs/ARVSettings.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/dialogs/CommonDialog.h"
#include "services/dialogs/DialogCloser.h"
#include "services/dialogs/DialogController.h"
#include "services/dialogs/DialogShade.h"
#include "services/dialogs/GeneralDialogManager.h"
#include "services/dialogs/GenericDialog.h"
#include "services/dialogs/pqDialogLocaleSelect.h"

void RegisterDialogs() {
  ARVSettings::Register();
  AndroidBackKeyManager::Register();
  CommonDialog::Register();
  DialogCloser::Register();
  DialogController::Register();
  DialogShade::Register();
  GeneralDialogManager::Register();
  GenericDialog::Register();
  pqDialogLocaleSelect::Register();
}
