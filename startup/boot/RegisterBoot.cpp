/*
 * Passes the registration on to the two components of the boot scene.
 */
#include "startup/boot/RegisterBoot.h"

#include "startup/boot/InitializeManager.h"
#include "startup/boot/TemplateCopy.h"

void RegisterBoot() {
  InitializeManager::Register();
  TemplateCopy::Register();
}
