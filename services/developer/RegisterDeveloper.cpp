/*
 * Registers the components of the developers' tools in one call, for use by RegisterServices.
 */
#include "services/developer/RegisterDeveloper.h"

#include "services/developer/DebugButton.h"
#include "services/developer/DebugPanel.h"
#include "services/developer/FPSDebugManager.h"

void RegisterDeveloper() {
  DebugButton::Register();
  DebugPanel::Register();
  FPSDebugManager::Register();
}
