/*
 * Registers the trophy dialog as a general dialog with its label as field.
 */
#include "home/top/TrophyDialogManager.h"

#include "engine/object/Registry.h"

void TrophyDialogManager::Register() {
  engine::Registry::Class<TrophyDialogManager, GeneralDialogManager>("TrophyDialogManager")
      .Fields<&TrophyDialogManager::MaxSoul>();
}
