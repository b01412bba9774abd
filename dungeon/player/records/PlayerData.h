#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "dungeon/core/characters/CharacterData.h"
#include "dungeon/core/items/PlayerBag.h"
#include "dungeon/player/records/ARMAMENT.h"
#include "dungeon/player/records/DropVorns.h"
#include "dungeon/player/records/EXBAG.h"
#include "dungeon/player/records/PLAYERADJUST.h"
#include "dungeon/player/records/PlayerConst.h"
#include "dungeon/player/records/VORN.h"
#include "foundation/json/JsonFwd.h"

namespace RogueLib::PLAYER {

// The player's state in one run, beyond what every character has. Plain values, which the rules
// read and write and the run save stores; the record itself only resets and bounds them.
class DATA : public CharacterData {
 public:
  enum class KILLTYPE : int { NONE, NORMAL, MULTI, CHAIN, DANGER, OVERKILL, SAMURAI };
  using ElementPercents = std::array<int, 8>;  // by ELEMENT::TYPE; the last two are spare

  // Status counters that only the player has. An amplifier goes back to 1 with its counter's end.
  int mapEyeRateCount = 0;
  int enemyEyeRateCount = 0;
  int itemEyeRateCount = 0;
  int trapEyeRateCount = 0;
  int damageFloorRateCount = 0;
  float amplifierDamageFloor = 1;
  int attributeFireRateCount = 0;
  float amplifierAttributeFire = 1;
  int attributeWaterRateCount = 0;
  float amplifierAttributeWater = 1;
  int attributeTreeRateCount = 0;
  float amplifierAttributeTree = 1;
  int attributeLightRateCount = 0;
  float amplifierAttributeLight = 1;
  int attributeDarkRateCount = 0;
  float amplifierAttributeDark = 1;

  PLAYERADJUST adjust;
  std::string name;
  int experience = 0;
  int strength = 0;
  int maxStrength = 0;
  int strengthPercent = 100;
  int attackPercent = 100;
  int defensePercent = 100;

  int additionalHunger = CONST::HUNGERCOUNT;  // of each step
  int hungerCounter = 0;
  int satiety = 0;
  int maxSatiety = 0;
  float recoveryPoint = 0;  // the fraction of a hit point that walking has won or lost

  int maxCost = 0;
  int cost = 0;
  int vorn = 0;  // souls won in the run
  std::array<VORN, CONST::VORN_SLOTS> equippedVorns;
  std::vector<ARMAMENT> equippedArmament;
  std::array<BAG, CONST::MAX_BAGSIZE_BUF> bag;  // item number n is in slot n - 1
  std::vector<EXBAG> exbag;
  ELEMENT::TYPE elementType = ELEMENT::TYPE::NONE;
  int arrow = 0;

  bool IsNightEye = false;
  bool IsCompulsionTurnRecovery = false;  // slowness has just begun: the next turn has an action
  bool IsUsedItem = false;                // in this run, for its missions
  bool IsUsedSkill = false;

  ElementPercents elementAttack{};
  ElementPercents elementDefense{};
  std::vector<MAP::Spawn::DropVorns> getVorns;
  int visitRoomBit = 0;  // rooms of this floor, by their number modulo 32

  // Factors of the run, set by the scene at its start.
  float stepRate = 1;  // on the satiety that a new room gives
  float goldRate = 1;
  float expRate = 1;
  float burstRate = 1;
  float itemRate = 1;
  float armRate = 1;
  float exStackItemRate = 1;

  int killCountInTurn = 0;
  int killChainCount = 0;  // kills since the last turn without one
  bool braveChainInTurn = false;
  bool braveSkillInTurn = false;
  std::array<bool, CONST::VORN_SLOTS> braveSkillsInTurn{};
  bool IsBraveZoneSoul = false;  // the zone souls have had their chance in this turn
  int braveChainCount = 0;
  int overkillCount = 0;
  int maxBraveGuage = 0;
  KILLTYPE killType = KILLTYPE::NONE;
  int killTypeParam = 0;
  int wakeupCall = 0;  // percent with which those asleep in the room wake in this turn

  // Reported at the end of the run.
  int countKilledEnemy = 0;
  int countSwingStaff = 0;
  int countShotArrow = 0;
  int countReadScrool = 0;
  int countDrinkPotion = 0;
  int countUseSkill = 0;
  int countBootedTrap = 0;
  int countMaxCombo = 0;
  int countMaxHitPoint = 0;
  int countSacrifice = 0;
  std::vector<int64_t> usedVornIds;

  void Reset() override;  // a new run, with the vorns and armaments that the account has equipped
  void ContinueReset();
  void StageStartReset();

  bool IsMapEye() const { return mapEyeRateCount > 0; }
  bool IsEnemyEye() const { return enemyEyeRateCount > 0; }
  bool IsItemEye() const { return itemEyeRateCount > 0; }
  bool IsTrapEye() const { return trapEyeRateCount > 0; }
  bool IsDamageFloor() const { return damageFloorRateCount > 0; }
  bool IsAttributeFire() const { return attributeFireRateCount > 0; }
  bool IsAttributeWater() const { return attributeWaterRateCount > 0; }
  bool IsAttributeTree() const { return attributeTreeRateCount > 0; }
  bool IsAttributeLight() const { return attributeLightRateCount > 0; }
  bool IsAttributeDark() const { return attributeDarkRateCount > 0; }

  // One turn; whether the effect still runs.
  bool DigestionMapEye() { return Digest(mapEyeRateCount); }
  bool DigestionEnemyEye() { return Digest(enemyEyeRateCount); }
  bool DigestionItemEye() { return Digest(itemEyeRateCount); }
  bool DigestionTrapEye() { return Digest(trapEyeRateCount); }
  bool DigestionDamageFloor() { return Digest(damageFloorRateCount); }
  bool DigestionAttributeFire() { return Digest(attributeFireRateCount); }
  bool DigestionAttributeWater() { return Digest(attributeWaterRateCount); }
  bool DigestionAttributeTree() { return Digest(attributeTreeRateCount); }
  bool DigestionAttributeLight() { return Digest(attributeLightRateCount); }
  bool DigestionAttributeDark() { return Digest(attributeDarkRateCount); }

  bool IsStatusAilment() const override;
  void ResetStatusAilment() override;

  // Haste and slowness cancel each other.
  bool UpdateHaste(int value) override;
  bool UpdateSlow(int value) override;
  bool ClearSlow() override;

  void UpdateElement();  // the one that most vorns have; none in a tie

  // Both answer the change that they made; a loss of arrows that ends below 0, the arrows there
  // were.
  int AddExperience(int value);
  int AddArrow(int value);
  bool IsMaxArrow() const { return arrow == CONST::MAX_ARROW; }
  bool IsOverMaxArrow(int more) const { return int64_t{arrow} + more >= CONST::MAX_ARROW; }
  bool IsHaveArrow() const { return arrow > 0; }
  void SubArrow1() { --arrow; }

  void AddStackItem(int id, int value) { exbag.push_back({id, value}); }
  bool IsInBagItem(const Json& json) const;  // {"itemCode": a code or "all", "val": how many}

  float braveChainBonus() const;  // on the damage; 0.5 is half as much again

  void CountupKilledEnemy() { Countup(countKilledEnemy); }
  void CountupSwingStaff() { Countup(countSwingStaff); }
  void CountupShotArrow() { Countup(countShotArrow); }
  void CountupReadScrool() { Countup(countReadScrool); }
  void CountupDrinkPotion() { Countup(countDrinkPotion); }
  void CountupUseSkill() { Countup(countUseSkill); }
  void CountupBootedTrap() { Countup(countBootedTrap); }
  bool UpdateCountMaxCombo(int cnt) { return RaiseRecord(countMaxCombo, cnt); }
  bool UpdateCountMaxHitPoint(int cnt) { return RaiseRecord(countMaxHitPoint, cnt); }
  void AddUsedVornId(int64_t id) { usedVornIds.push_back(id); }

  static void Register();

 private:
  static bool Digest(int& counter) { return Calculation::newStateRateCount(counter); }
  static void Countup(int& count);
  static bool RaiseRecord(int& record, int value);

  void ResetBody();
  void ResetTallies();
  void EquipFromAccount();
};

}  // namespace RogueLib::PLAYER
