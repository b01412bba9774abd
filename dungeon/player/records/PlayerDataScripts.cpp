// What scripts may use of the player's record.

#include "dungeon/player/records/PlayerData.h"
#include "engine/object/Registry.h"
#include "foundation/json/JsonValue.h"

namespace RogueLib::PLAYER {

// Makes the player's record and the records it holds known to the engine by name. VORN, ARMAMENT
// and PLAYERADJUST bring their own registration; EXBAG and DropVorns get theirs here. DATA comes
// last, since its field list refers to all five. Nothing here touches a player, so the method is
// static.
void DATA::Register() {
  VORN::Register();
  ARMAMENT::Register();
  PLAYERADJUST::Register();
  // The name is a plain string, so renaming the C++ type leaves it as it is, and a script that
  // uses it must be changed together with the string. AddStackItem fills the two fields in this
  // same order.
  engine::Registry::Class<EXBAG>("RogueLib.PLAYER.EXBAG")
      .ForScripts()
      .Fields<&EXBAG::itemId, &EXBAG::itemNum>();

  using Dropped = MAP::Spawn::DropVorns;
  // The elements of DATA::getVorns. The registered name has an "Enemys" level that the C++
  // namespace lacks, so it cannot be worked out from the type.
  engine::Registry::Class<Dropped>("RogueLib.MAP.Spawn.Enemys.DropVorns")
      .ForScripts()
      .Fields<&Dropped::EnemyId, &Dropped::Level, &Dropped::PlusHp, &Dropped::PlusAttack,
              &Dropped::PlusDefense>();

  // CharacterData is given as the base, so only what DATA adds is listed. The list is kept by
  // hand: a new member stays unknown to scripts until it is added. The properties are computed
  // from counters: with mapEyeRateCount at 2, IsMapEye is true, and at 0 it is false, so there is
  // no flag to set beside the counter. IsHaveArrow is a property, but IsMaxArrow is an operation.
  // SubArrow1, Reset and the overrides for ailments, haste and slowness are not in this list.
  engine::Registry::Class<DATA, CharacterData>("RogueLib.PLAYER.DATA")
      .ForScripts()
      .Fields<&DATA::mapEyeRateCount, &DATA::enemyEyeRateCount, &DATA::itemEyeRateCount,
              &DATA::trapEyeRateCount, &DATA::damageFloorRateCount, &DATA::amplifierDamageFloor,
              &DATA::attributeFireRateCount, &DATA::amplifierAttributeFire,
              &DATA::attributeWaterRateCount, &DATA::amplifierAttributeWater,
              &DATA::attributeTreeRateCount, &DATA::amplifierAttributeTree,
              &DATA::attributeLightRateCount, &DATA::amplifierAttributeLight,
              &DATA::attributeDarkRateCount, &DATA::amplifierAttributeDark, &DATA::adjust,
              &DATA::name, &DATA::experience, &DATA::strength, &DATA::maxStrength,
              &DATA::strengthPercent, &DATA::attackPercent, &DATA::defensePercent,
              &DATA::additionalHunger, &DATA::hungerCounter, &DATA::satiety, &DATA::maxSatiety,
              &DATA::recoveryPoint, &DATA::maxCost, &DATA::cost, &DATA::vorn, &DATA::equippedVorns,
              &DATA::equippedArmament, &DATA::bag, &DATA::exbag, &DATA::elementType, &DATA::arrow,
              &DATA::IsNightEye, &DATA::IsCompulsionTurnRecovery, &DATA::IsUsedItem,
              &DATA::IsUsedSkill, &DATA::elementAttack, &DATA::elementDefense, &DATA::getVorns,
              &DATA::visitRoomBit, &DATA::stepRate, &DATA::goldRate, &DATA::expRate,
              &DATA::burstRate, &DATA::itemRate, &DATA::armRate, &DATA::exStackItemRate,
              &DATA::killCountInTurn, &DATA::killChainCount, &DATA::braveChainInTurn,
              &DATA::braveSkillInTurn, &DATA::braveSkillsInTurn, &DATA::IsBraveZoneSoul,
              &DATA::braveChainCount, &DATA::overkillCount, &DATA::maxBraveGuage, &DATA::killType,
              &DATA::killTypeParam, &DATA::wakeupCall, &DATA::countKilledEnemy,
              &DATA::countSwingStaff, &DATA::countShotArrow, &DATA::countReadScrool,
              &DATA::countDrinkPotion, &DATA::countUseSkill, &DATA::countBootedTrap,
              &DATA::countMaxCombo, &DATA::countMaxHitPoint, &DATA::countSacrifice,
              &DATA::usedVornIds>()
      .Property<&DATA::IsMapEye>("IsMapEye")
      .Property<&DATA::IsEnemyEye>("IsEnemyEye")
      .Property<&DATA::IsItemEye>("IsItemEye")
      .Property<&DATA::IsTrapEye>("IsTrapEye")
      .Property<&DATA::IsDamageFloor>("IsDamageFloor")
      .Property<&DATA::IsAttributeFire>("IsAttributeFire")
      .Property<&DATA::IsAttributeWater>("IsAttributeWater")
      .Property<&DATA::IsAttributeTree>("IsAttributeTree")
      .Property<&DATA::IsAttributeLight>("IsAttributeLight")
      .Property<&DATA::IsAttributeDark>("IsAttributeDark")
      .Property<&DATA::IsHaveArrow>("IsHaveArrow")
      .Operations<&DATA::DigestionMapEye, &DATA::DigestionEnemyEye, &DATA::DigestionItemEye,
                  &DATA::DigestionTrapEye, &DATA::DigestionDamageFloor,
                  &DATA::DigestionAttributeFire, &DATA::DigestionAttributeWater,
                  &DATA::DigestionAttributeTree, &DATA::DigestionAttributeLight,
                  &DATA::DigestionAttributeDark, &DATA::CountupKilledEnemy,
                  &DATA::CountupSwingStaff, &DATA::CountupShotArrow, &DATA::CountupReadScrool,
                  &DATA::CountupDrinkPotion, &DATA::CountupUseSkill, &DATA::CountupBootedTrap,
                  &DATA::UpdateCountMaxCombo, &DATA::UpdateCountMaxHitPoint, &DATA::ContinueReset,
                  &DATA::StageStartReset, &DATA::UpdateElement, &DATA::AddExperience,
                  &DATA::AddArrow, &DATA::IsMaxArrow, &DATA::IsOverMaxArrow, &DATA::AddStackItem,
                  &DATA::IsInBagItem, &DATA::braveChainBonus, &DATA::AddUsedVornId>();
}

}  // namespace RogueLib::PLAYER
