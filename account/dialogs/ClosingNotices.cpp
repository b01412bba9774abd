/*
 * Both handlers end in a Quit on the app device, and the registration below makes them and
 * startDialog reachable by class name from layouts and scripts.
 */
#include "account/dialogs/ClosingNotices.h"

#include "engine/device/Devices.h"
#include "engine/object/Registry.h"
#include "foundation/text/Uri.h"
#include "webapi/URL.h"

void MaintenanceDialogManager::OnClose() {
  engine::App& app = *engine::Devices::Get().app;
  // A home page that does not count as a web address is skipped; quitting does not depend on it.
  if (const std::string page = Pelquin::URL::HomePage(); Uri(page).IsWeb()) app.OpenAddress(page);
  app.Quit();
}

void AccountLockDialogManager::OnClose() { engine::Devices::Get().app->Quit(); }

void RegisterClosingNotices() {
  using engine::Component, engine::Registry;
  Registry::Class<MaintenanceDialogManager, Component>("MaintenanceDialogManager")
      .ForScripts()
      .Operations<&MaintenanceDialogManager::startDialog, &MaintenanceDialogManager::OnClose>();
  Registry::Class<AccountLockDialogManager, Component>("AccountLockDialogManager")
      .ForScripts()
      .Operations<&AccountLockDialogManager::startDialog, &AccountLockDialogManager::OnClose>();
}
