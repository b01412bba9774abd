/*
 * Registers the list, the dialog and the reward frame of the presents, each through its own
 * Register.
 */
#include "home/presents/RegisterPresents.h"

#include "home/presents/PresentDialogManager.h"
#include "home/presents/PresentListManager.h"
#include "home/presents/PresentRewardManager.h"

void RegisterPresents() {
  PresentListManager::Register();
  PresentDialogManager::Register();
  PresentRewardManager::Register();
}
