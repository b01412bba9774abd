#include "home/armaments/RegisterArmaments.h"

#include "home/armaments/box/ArmamentEquipManager.h"
#include "home/armaments/box/ArmamentInfoManager.h"
#include "home/armaments/box/ArmamentListManager.h"
#include "home/armaments/box/ArmamentTopManager.h"
#include "home/armaments/forge/ArmamentAddAbilityByMaterialManager.h"
#include "home/armaments/forge/ArmamentAddAbilityManager.h"
#include "home/armaments/forge/ArmamentMergeEffectManager.h"
#include "home/armaments/forge/ArmamentMergeFilterManager.h"
#include "home/armaments/forge/ArmamentMergeListManager.h"
#include "home/armaments/forge/ArmamentMergeManager.h"
#include "home/armaments/parts/ArmIconManager.h"
#include "home/armaments/parts/ArmamentDescManager.h"
#include "home/armaments/parts/ArmamentIconManager.h"
#include "home/armaments/parts/PlayerFigureManager.h"

void RegisterArmaments() {
  ArmIconManager::Register();
  ArmamentIconManager::Register();
  ArmamentDescManager::Register();
  PlayerFigureManager::Register();
  ArmamentFrame::Register();
  ArmamentSlotsFrame::Register();

  ArmamentTopManager::Register();
  ArmamentListManager::Register();
  ArmamentEquipManager::Register();
  ArmamentInfoManager::Register();

  ArmamentMergeListManager::Register();
  ArmamentMergeFilterManager::Register();
  ArmamentMergeManager::Register();
  AddAbilityFrame::Register();
  ArmamentAddAbilityManager::Register();
  ArmamentAddAbilityByMaterialManager::Register();
  ArmamentMergeEffectManager::Register();
}
