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

// Adds the turn state and the orders a script may give. Members are named as template arguments,
// so one that is renamed or removed stops the build here. FindCharacterClass serves twice, as the
// getter behind the playerClass property and as a call of its own. A bare pointer to the
// overloaded positionTeleport would be ambiguous, so Taking picks each form by its parameter
// types, and both go under one name.
void AddTurn(ManagerBuilder& manager) {
  manager.Property<&M::FindCharacterClass>("playerClass")
      .Fields<&M::isGanaratedFlag, &M::beforeTurnStartFlag, &M::isStateLoadFlag,
              &M::isResetInputWaitFlag, &M::isEventWaltFlag, &M::IsRequiredReroute, &M::isHellHeim,
              &M::isAttackFlag, &M::isMoveFlag, &M::isSkipFlag>()
      .Property<&M::IsPassTillNextTurn>("IsPassTillNextTurn")
      .Property<&M::equipVornCount>("equipVornCount")
      .Operations<&M::FindCharacterClass, &M::SetResetInputWait, &M::removeEventWait,
                  &M::isEndOfTurn, &M::setItemSwing, &M::setItemShot, &M::setItemPickUp,
                  &M::setUnderFoot, &M::setItemDrop, &M::setItemThrow, &M::setItemUse, &M::setSkill,
                  &M::setFloorItemThrow, &M::setFloorItemUse,
                  &M::setFloorItemPickupAndPutDownBagItem, &M::setFloorItemPlayerFolderItem,
                  &M::setPlayerFolderItem, &M::setAutoNearMove, &M::setAutoFarMove,
                  &M::setAutoAttack, &M::StopDashMode, &M::getSearchDirection, &M::searchDirection,
                  &M::setPlayerDirection, &M::IsReadyAttackForEnemy, &M::IsEnemyAttackPosition,
                  &M::IsOpenedRoom, &M::positionTeleportFromLua, &M::SwapPlayerEnemy>()
      .Operation<Taking<bool>(&M::positionTeleport)>("positionTeleport")
      .Operation<Taking<int, int, bool>(&M::positionTeleport)>("positionTeleport");
}

// Adds the calls on items. Bag slots go by item numbers that start at 1, and the lookups that
// return items hand out clones, so a script changes the bag through calls such as IntoItem or
// deleteInventory. BagSlot is not listed: it gives a pointer to the live slot. Of the
// RemoveItemInBag overloads, the one for a single item is published and the one for a list is not.
void AddBagCalls(ManagerBuilder& manager) {
  manager
      .Operations<&M::setItemAdd, &M::setPlayerFolderItemForSilent, &M::FindNewItemNoForBag,
                  &M::FindNewItemNoForFolderBag, &M::GetItemNum, &M::FolderCount,
                  &M::RemainFolderCount, &M::getInventoryName, &M::getEquipmentItem,
                  &M::FindItemInBag, &M::FindItemInBagFolder, &M::FindItemInBagAll, &M::FindItemAll,
                  &M::EnumerationBagItemAll, &M::EnumerationBagItemExclusionFolder,
                  &M::deleteInventory, &M::IntoItem, &M::addInventory, &M::addInventoryForExternal,
                  &M::stealItemFromEnemy, &M::IsHaveItem, &M::IsHaveGold, &M::GetRandomItemNo,
                  &M::GetRandomStealItemNo, &M::GetStealItemNo, &M::ChangeBagToEnemyItem,
                  &M::dropItemToFloor, &M::dumpItemToFloor, &M::broadcastInventory>()
      .Operation<Taking<const PLAYER::BAG&>(&M::RemoveItemInBag)>("RemoveItemInBag");
}

// UseSkill has two forms under one name, which differ after the first text: a bool and an int, or
// a cell. Taking must match a member's parameter list exactly, so a changed signature of addDamage
// has to be changed here too.
void AddCombat(ManagerBuilder& manager) {
  manager
      .Operations<&M::calcEquipPlayer, &M::GetStrength, &M::CalcStatusByVornSkillL,
                  &M::VornPowerCheck, &M::isSamurai, &M::ActuateNIGHTEYE, &M::ActuateVIEWINVISIBLE,
                  &M::ActuateVIEWMIMIC, &M::CollectPassiveSkillSum, &M::explosionDamage,
                  &M::KilledEnemy, &M::KilledEnemyFromLua, &M::enemyRebirth, &M::AddBraveChain,
                  &M::AddBurstPoint, &M::VornProtectCheck, &M::showMessageProtectElement>()
      .Operation<Taking<std::string_view, bool, int>(&M::UseSkill)>("UseSkill")
      .Operation<Taking<std::string_view, const POINT&>(&M::UseSkill)>("UseSkill")
      .Operation<Taking<PLAYER::DAMAGESOURCE, int, int, bool, bool, bool>(&M::addDamage)>(
          "addDamage");
}

}  // namespace

// Registers three other classes first, then the manager. The helpers take the builder by
// reference, so they all add to the same class entry.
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
