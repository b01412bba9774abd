/*
 * Makes the components of the home top known to the engine's registry by calling the Register of
 * each class once. A new component needs its include and its call here; the include alone still
 * compiles and leaves the class unregistered.
 */
#include "home/top/RegisterTop.h"

#include "home/top/CustomButton.h"
#include "home/top/CustomButtonManager.h"
#include "home/top/FooterButtonManager.h"
#include "home/top/HomeBannerManager.h"
#include "home/top/HomeLevelDialogManager.h"
#include "home/top/HouseManager.h"
#include "home/top/HouseObjectManager.h"
#include "home/top/InformationManager.h"
#include "home/top/MenuLeftAdjust.h"
#include "home/top/MissionNotifyDialogManager.h"
#include "home/top/RecoveryStaminaNotification.h"
#include "home/top/StaminaBar.h"
#include "home/top/TrophyDialogManager.h"
#include "home/top/TrophyDispManager.h"
#include "home/top/WindowBackManager.h"

void RegisterTop() {
  FooterButtonManager::Register();
  StaminaBar::Register();
  HouseManager::Register();
  HouseObjectManager::Register();
  InformationManager::Register();
  WindowBackManager::Register();
  HomeLevelDialogManager::Register();
  TrophyDialogManager::Register();
  TrophyDispManager::Register();
  HomeBannerManager::Register();
  CustomButton::Register();
  CustomButtonManager::Register();
  // This call also registers RecoveryStaminaNotificationClear, which therefore has no line of its
  // own.
  RecoveryStaminaNotification::Register();
  MissionNotifyDialogManager::Register();
  MenuLeftAdjust::Register();
}
