// What scripts may use of the player's side. The steps of a turn are the engine's alone.

#include "dungeon/combat/PlayerElementInfo.h"
#include "dungeon/player/PlayerManager.h"
#include "dungeon/specials/Special.h"
#include "engine/object/Registry.h"

namespace RogueLib {
namespace {

using M = PlayerManager;
using engine::Taking;
using ManagerBuilder = engine::ClassBuilder<M>;

void AddTurn(ManagerBuilder& manager) {
  manager.Property<&M::FindCharacterClass>("playerClass")
      .Field("isGanaratedFlag", &M::isGanaratedFlag)
      .Field("beforeTurnStartFlag", &M::beforeTurnStartFlag)
      .Field("isStateLoadFlag", &M::isStateLoadFlag)
      .Field("isResetInputWaitFlag", &M::isResetInputWaitFlag)
      .Field("isEventWaltFlag", &M::isEventWaltFlag)
      .Field("IsRequiredReroute", &M::IsRequiredReroute)
      .Field("isHellHeim", &M::isHellHeim)
      .Field("isAttackFlag", &M::isAttackFlag)
      .Field("isMoveFlag", &M::isMoveFlag)
      .Field("isSkipFlag", &M::isSkipFlag)
      .Property<&M::IsPassTillNextTurn>("IsPassTillNextTurn")
      .Property<&M::equipVornCount>("equipVornCount")
      .Operation<&M::FindCharacterClass>("FindCharacterClass")
      .Operation<&M::SetResetInputWait>("SetResetInputWait")
      .Operation<&M::removeEventWait>("removeEventWait")
      .Operation<&M::isEndOfTurn>("isEndOfTurn")
      .Operation<&M::setItemSwing>("setItemSwing")
      .Operation<&M::setItemShot>("setItemShot")
      .Operation<&M::setItemPickUp>("setItemPickUp")
      .Operation<&M::setUnderFoot>("setUnderFoot")
      .Operation<&M::setItemDrop>("setItemDrop")
      .Operation<&M::setItemThrow>("setItemThrow")
      .Operation<&M::setItemUse>("setItemUse")
      .Operation<&M::setSkill>("setSkill")
      .Operation<&M::setFloorItemThrow>("setFloorItemThrow")
      .Operation<&M::setFloorItemUse>("setFloorItemUse")
      .Operation<&M::setFloorItemPickupAndPutDownBagItem>("setFloorItemPickupAndPutDownBagItem")
      .Operation<&M::setFloorItemPlayerFolderItem>("setFloorItemPlayerFolderItem")
      .Operation<&M::setPlayerFolderItem>("setPlayerFolderItem")
      .Operation<&M::setAutoNearMove>("setAutoNearMove")
      .Operation<&M::setAutoFarMove>("setAutoFarMove")
      .Operation<&M::setAutoAttack>("setAutoAttack")
      .Operation<&M::StopDashMode>("StopDashMode")
      .Operation<&M::getSearchDirection>("getSearchDirection")
      .Operation<&M::searchDirection>("searchDirection")
      .Operation<&M::setPlayerDirection>("setPlayerDirection")
      .Operation<&M::IsReadyAttackForEnemy>("IsReadyAttackForEnemy")
      .Operation<&M::IsEnemyAttackPosition>("IsEnemyAttackPosition")
      .Operation<&M::IsOpenedRoom>("IsOpenedRoom")
      .Operation<&M::positionTeleportFromLua>("positionTeleportFromLua")
      .Operation<&M::SwapPlayerEnemy>("SwapPlayerEnemy")
      .Operation<Taking<bool>(&M::positionTeleport)>("positionTeleport")
      .Operation<Taking<int, int, bool>(&M::positionTeleport)>("positionTeleport");
}

void AddBagCalls(ManagerBuilder& manager) {
  manager.Operation<&M::setItemAdd>("setItemAdd")
      .Operation<&M::setPlayerFolderItemForSilent>("setPlayerFolderItemForSilent")
      .Operation<&M::FindNewItemNoForBag>("FindNewItemNoForBag")
      .Operation<&M::FindNewItemNoForFolderBag>("FindNewItemNoForFolderBag")
      .Operation<&M::GetItemNum>("GetItemNum")
      .Operation<&M::FolderCount>("FolderCount")
      .Operation<&M::RemainFolderCount>("RemainFolderCount")
      .Operation<&M::getInventoryName>("getInventoryName")
      .Operation<&M::getEquipmentItem>("getEquipmentItem")
      .Operation<&M::FindItemInBag>("FindItemInBag")
      .Operation<&M::FindItemInBagFolder>("FindItemInBagFolder")
      .Operation<&M::FindItemInBagAll>("FindItemInBagAll")
      .Operation<&M::FindItemAll>("FindItemAll")
      .Operation<&M::EnumerationBagItemAll>("EnumerationBagItemAll")
      .Operation<&M::EnumerationBagItemExclusionFolder>("EnumerationBagItemExclusionFolder")
      .Operation<&M::deleteInventory>("deleteInventory")
      .Operation<&M::IntoItem>("IntoItem")
      .Operation<&M::addInventory>("addInventory")
      .Operation<&M::addInventoryForExternal>("addInventoryForExternal")
      .Operation<&M::stealItemFromEnemy>("stealItemFromEnemy")
      .Operation<&M::IsHaveItem>("IsHaveItem")
      .Operation<&M::IsHaveGold>("IsHaveGold")
      .Operation<&M::GetRandomItemNo>("GetRandomItemNo")
      .Operation<&M::GetRandomStealItemNo>("GetRandomStealItemNo")
      .Operation<&M::GetStealItemNo>("GetStealItemNo")
      .Operation<&M::ChangeBagToEnemyItem>("ChangeBagToEnemyItem")
      .Operation<&M::dropItemToFloor>("dropItemToFloor")
      .Operation<&M::dumpItemToFloor>("dumpItemToFloor")
      .Operation<&M::broadcastInventory>("broadcastInventory")
      .Operation<Taking<const PLAYER::BAG&>(&M::RemoveItemInBag)>("RemoveItemInBag");
}

void AddCombat(ManagerBuilder& manager) {
  manager.Operation<&M::calcEquipPlayer>("calcEquipPlayer")
      .Operation<&M::GetStrength>("GetStrength")
      .Operation<&M::CalcStatusByVornSkillL>("CalcStatusByVornSkillL")
      .Operation<&M::VornPowerCheck>("VornPowerCheck")
      .Operation<&M::isSamurai>("isSamurai")
      .Operation<&M::ActuateNIGHTEYE>("ActuateNIGHTEYE")
      .Operation<&M::ActuateVIEWINVISIBLE>("ActuateVIEWINVISIBLE")
      .Operation<&M::ActuateVIEWMIMIC>("ActuateVIEWMIMIC")
      .Operation<&M::CollectPassiveSkillSum>("CollectPassiveSkillSum")
      .Operation<&M::explosionDamage>("explosionDamage")
      .Operation<&M::KilledEnemy>("KilledEnemy")
      .Operation<&M::KilledEnemyFromLua>("KilledEnemyFromLua")
      .Operation<&M::enemyRebirth>("enemyRebirth")
      .Operation<&M::AddBraveChain>("AddBraveChain")
      .Operation<&M::AddBurstPoint>("AddBurstPoint")
      .Operation<&M::VornProtectCheck>("VornProtectCheck")
      .Operation<&M::showMessageProtectElement>("showMessageProtectElement")
      .Operation<Taking<std::string_view, bool, int>(&M::UseSkill)>("UseSkill")
      .Operation<Taking<std::string_view, const POINT&>(&M::UseSkill)>("UseSkill")
      .Operation<Taking<PLAYER::DAMAGESOURCE, int, int, bool, bool, bool>(&M::addDamage)>(
          "addDamage");
}

}  // namespace

void PlayerManager::Register() {
  PLAYER::DATA::Register();
  PlayerClass::Register();
  Master::PlayerElementInfo::Register();

  ManagerBuilder manager = engine::Registry::Class<M>("RogueLib.PlayerManager");
  manager.ForScripts().Property<&M::Instance>("Instance");
  AddTurn(manager);
  AddBagCalls(manager);
  AddCombat(manager);
}

}  // namespace RogueLib
