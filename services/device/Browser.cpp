/*
 * Hands web addresses to the machine, ignores others silently, and shows a message when opening
 * fails.
 */
#include "services/device/Browser.h"

#include "engine/device/Devices.h"
#include "foundation/text/Uri.h"
#include "services/dialogs/MessageBox.h"

void OpenInBrowser(std::string_view address) {
  if (!Uri(address).IsWeb() || engine::Devices::Get().app->OpenAddress(address)) return;
  MessageBox::Tell({"System:NO_BROWSER", {std::string(address)}});
}
