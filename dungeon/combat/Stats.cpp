// The player's values are never patched: whatever changes vorns, armaments, items or bonuses has
// them worked out anew, and so does every turn.

#include <algorithm>

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "dungeon/combat/ItemBonuses.h"
#include "dungeon/combat/Notices.h"
#include "dungeon/combat/PlayerElementInfo.h"
#include "dungeon/player/Tools.h"
#include "foundation/Configure.h"

namespace RogueLib {
namespace {

using Team = Master::PlayerElementInfo;

// The slot must hold a vorn. Its own values and the bonuses stay apart here, nothing is multiplied
// yet, so whoever uses the result decides how they combine.
VornPower PowerOf(const PLAYER::VORN& slot, Team::Armaments arms) {
  return {
      .attack = slot.vorn->Attack,
      .defense = slot.vorn->Defense,
      .element = ELEMENT::Element::GetType(slot.vorn->Property()),
      .bursted = slot.bursted,
      .weaponBonus = Team::GetVornArmamentBonusAmp(ArmKind::Weapon, slot, arms),
      .attackFactor = Team::GetVornArmamentAbilityAttackAmp1(slot, arms),
      .attackPlus = Team::GetVornArmamentAbilityAttackAmp2(slot, arms),
      .shieldBonus = Team::GetVornArmamentBonusAmp(ArmKind::Shield, slot, arms),
      .defenseFactor = Team::GetVornArmamentAbilityDefenseAmp1(slot, arms),
      .defensePlus = Team::GetVornArmamentAbilityDefenseAmp2(slot, arms),
  };
}

}  // namespace

void PlayerManager::calcEquipPlayer() {
  PlayerClass& player = playerClass;
  const Team team = Team::makeInfo(player.equippedVorns, player.equippedArmament);
  // Summed in 64 bits, since several large int values could overflow before Bounded gets to limit
  // them.
  const int64_t hitPoints =
      int64_t{team.vorn_hp} + team.arm_hp + player.adjust.maxHP + player.adjust.maxHP2;
  player.maxHitPoint = std::max(Bounded(hitPoints), 1);
  // Current hit points are only ever cut: 300 become 250 under a new maximum of 250, but stay 300
  // when it rises to 400.
  player.hitPoint = std::min(player.hitPoint, player.maxHitPoint);
  player.attack = Bounded(int64_t{team.vorn_attack} + team.arm_attack);
  player.defense = Bounded(int64_t{team.vorn_defense} + team.arm_defense);

  ItemBonuses items;
  if (ItemBonuses::AreOn()) items.AddBag(*this);
  // Written even when the bonuses are off; the set is then empty, so nothing from an earlier bag
  // is passed on.
  items.WriteTo(player);

  player.UpdateElement();
  run::Scene().DressPlayer();

  int gauge = 0;
  for (const PLAYER::VORN& slot : player.equippedVorns) {
    if (slot.vorn) AddTo(gauge, slot.vorn->BraveGuage());
  }
  // The sum of the vorns' gauges is just the default, and the debug setting replaces it. The chain
  // is cut to the new maximum before the gauge is refreshed, so that it does not show more than
  // fits.
  player.maxBraveGuage = Configure::GetInt("brenik.DebugBraveMax", gauge);
  player.braveChainCount = std::min(player.braveChainCount, player.maxBraveGuage);
  RefreshBraveGauge();
}

PlayerPower PlayerManager::Power() const {
  const PlayerClass& player = playerClass;
  const Team team = Team::makeInfo(player.equippedVorns, player.equippedArmament);
  PlayerPower power;
  // Empty slots keep their default entry instead of being closed up, so an index in the result is
  // still the slot's number.
  for (size_t i = 0; i < power.vorns.size(); ++i) {
    const PLAYER::VORN& slot = player.equippedVorns[i];
    if (slot.vorn) power.vorns[i] = PowerOf(slot, player.equippedArmament);
  }
  power.attack = player.adjust.attack;
  power.attackItem = player.adjust.attackItem;
  power.defense = player.adjust.defense;
  power.defenseItem = player.adjust.defenseItem;
  power.armamentAttack = Team::GetArmamentAttack();
  power.armamentDefense = team.arm_defense;
  power.weaponElement = static_cast<ELEMENT::TYPE>(Team::GetArmamentSwordElement());
  power.braveChainCount = player.braveChainCount;
  power.braveChainBonus = player.braveChainBonus();
  // Indexed by the element's number, with a neutral 1 in front for no element.
  power.vornFactor = {1,
                      player.amplifierAttributeFire,
                      player.amplifierAttributeWater,
                      player.amplifierAttributeTree,
                      player.amplifierAttributeLight,
                      player.amplifierAttributeDark};
  for (int element = 0; element < ELEMENT::kElementCount; ++element) {
    power.resistance[element] = team.DamageFactor(static_cast<ELEMENT::TYPE>(element));
    power.elementAttack[element] = player.elementAttack[element];
    // A defence of 0 or less would be useless as a divisor, so the entry keeps the default of
    // PlayerPower. The warning is shared with DamageFactor and appears once for both.
    if (Team::IsDivisor(static_cast<float>(player.elementDefense[element]))) {
      power.elementDefense[element] = player.elementDefense[element];
    }
  }
  return power;
}

}  // namespace RogueLib
