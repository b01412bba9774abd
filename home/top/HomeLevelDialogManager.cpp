/*
 * Registers the house dialog as a general dialog with its label as field.
 */
#include "home/top/HomeLevelDialogManager.h"

#include "engine/object/Registry.h"

void HomeLevelDialogManager::Register() {
  engine::Registry::Class<HomeLevelDialogManager, GeneralDialogManager>("HomeLevelDialogManager")
      .Fields<&HomeLevelDialogManager::Number>();
}
