/*
 * Holds the rules by which the player's state starts, survives a continue and changes during a
 * run. Reset and ContinueReset share ResetBody, but only Reset clears the tallies and the bag and
 * reads the equipment from the account. The update methods keep values within their limits and
 * report what has really changed, so that callers can tell an effect from a refusal.
 */
#include "dungeon/player/records/PlayerData.h"

#include <algorithm>

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "account/UserData.h"
#include "dungeon/core/run/CONST.h"
#include "dungeon/player/Tools.h"
#include "foundation/Configure.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/tables/dungeon/DungeonData.h"

namespace RogueLib::PLAYER {
namespace {

constexpr int kStartSatiety = 20;
constexpr int kStartMaxSatiety = 999;
constexpr int kSatietyOfContinue = 20;
constexpr int kLeastSatietyAfterContinue = 50;

}  // namespace

void DATA::Reset() {
  CharacterData::Reset();
  ResetBody();
  ResetTallies();
  name = RogueLib::CONST::PLAYER_DEFAULT_NAME();
  satiety = kStartSatiety;
  maxSatiety = kStartMaxSatiety;
  experience = vorn = arrow = visitRoomBit = wakeupCall = 0;
  for (BAG& slot : bag) slot.Reset();
  IsNightEye = false;
  // These arguments clear every adjustment, including those that a continue keeps.
  adjust.Reset(true, false);
  getVorns.clear();
  stepRate = goldRate = expRate = burstRate = itemRate = armRate = exStackItemRate = 1;

  damageFloorRateCount = attributeFireRateCount = attributeWaterRateCount = 0;
  attributeTreeRateCount = attributeLightRateCount = attributeDarkRateCount = 0;
  amplifierDamageFloor = amplifierAttributeFire = amplifierAttributeWater = 1;
  amplifierAttributeTree = amplifierAttributeLight = amplifierAttributeDark = 1;
  EquipFromAccount();
}

// What a new run and a continue both begin anew.
void DATA::ResetBody() {
  strength = maxStrength = 0;
  // Percentages start at 100, which leaves a value as it is.
  strengthPercent = attackPercent = defensePercent = 100;
  additionalHunger = CONST::HUNGERCOUNT;
  hungerCounter = 0;
  recoveryPoint = 0;
  IsCompulsionTurnRecovery = false;
  elementAttack.fill(100);
  elementDefense.fill(100);
}

void DATA::ResetTallies() {
  killCountInTurn = killChainCount = overkillCount = killTypeParam = braveChainCount = 0;
  killType = KILLTYPE::NONE;
  IsBraveZoneSoul = braveChainInTurn = braveSkillInTurn = false;
  countKilledEnemy = countSwingStaff = countShotArrow = countReadScrool = countDrinkPotion = 0;
  countUseSkill = countBootedTrap = countMaxCombo = countMaxHitPoint = countSacrifice = 0;
}

void DATA::EquipFromAccount() {
  const UserData& user = UserData::Instance();
  maxCost = user.CostMax;
  cost = 0;
  usedVornIds.clear();

  // Each slot also needs half of what those before it need by themselves.
  float costOfEarlier = 0;
  for (size_t i = 0; i < equippedVorns.size(); ++i) {
    VORN& slot = equippedVorns[i];
    slot = {};
    // The account may list fewer vorns than there are slots. The remaining slots are set to none.
    slot.SetVorn(i < user.EquipVorns.size() ? user.EquipVorns[i] : nullptr);
    const auto ownCost = static_cast<float>(slot.baseBurstCost());
    // The fraction is kept in the running sum and cut off only here. Own costs of 5, 4 and 3 give
    // 5, then 2.5 + 4 = 6.5 cut to 6, then 4.5 + 3 = 7.5 cut to 7.
    slot.burstCost = Calculation::Truncate(costOfEarlier + ownCost);
    costOfEarlier += ownCost * 0.5f;
    // An empty slot has its burst cost set but adds no id and nothing to the total cost.
    if (!slot.vorn) continue;
    usedVornIds.push_back(slot.vorn->Id);
    cost += slot.vorn->Cost();
  }

  equippedArmament.clear();
  for (auto& armament : user.UserArms.GetCurrentArmamentSet()) {
    equippedArmament.push_back({std::move(armament)});
  }
}

// Restores the body and ends the ailments listed here. Experience, arrows, the bag, the equipment
// and the tallies are not touched.
void DATA::ContinueReset() {
  agilityCounter = tacticalPoint = attack = defense = turnCounter = 0;
  hitPoint = maxHitPoint = RogueLib::CONST::HIT_POINT;
  agility = 100;
  IsActiveTurn = false;

  sleepRateCount = deepSleepRateCount = dormantRateCount = bindRateCount = stunRateCount = 0;
  poisonRateCount = paralysisRateCount = blindRateCount = hallucinatoryRateCount = 0;
  confuseRateCount = petrificationRateCount = weakenedRateCount = powerDownRateCount = 0;
  berserkRateCount = silenceRateCount = shellRateCount = sneakRateCount = regenRateCount = 0;
  slowRateCount = 0;

  ResetBody();
  AddTo(satiety, kSatietyOfContinue);
  // A satiety of 10 becomes 30 and is lifted to 50, while 45 becomes 65. The upper limit is
  // applied last, so it wins if maxSatiety is below 50.
  satiety = std::min(std::max(satiety, kLeastSatietyAfterContinue), maxSatiety);
  adjust.Reset(true, true);
}

// Ends only what belongs to the stage, such as visited rooms and the eye effects. Other ailments
// carry on.
void DATA::StageStartReset() {
  agilityCounter = visitRoomBit = 0;
  IsNightEye = IsCompulsionTurnRecovery = false;
  mapEyeRateCount = trapEyeRateCount = itemEyeRateCount = enemyEyeRateCount = 0;
  damageFloorRateCount = 0;
}

bool DATA::IsStatusAilment() const {
  // Adds the effects that only the player's record has to those of the base class.
  return CharacterData::IsStatusAilment() || mapEyeRateCount != 0 || enemyEyeRateCount != 0 ||
         itemEyeRateCount != 0 || trapEyeRateCount != 0 || damageFloorRateCount != 0;
}

void DATA::ResetStatusAilment() {
  CharacterData::ResetStatusAilment();
  mapEyeRateCount = enemyEyeRateCount = itemEyeRateCount = trapEyeRateCount = 0;
  damageFloorRateCount = attributeFireRateCount = attributeWaterRateCount = 0;
  attributeTreeRateCount = attributeLightRateCount = attributeDarkRateCount = 0;
}

bool DATA::UpdateHaste(int value) {
  if (value < 1) return false;
  // Haste and slowness cancel each other whatever their lengths: haste of 5 on slowness of 3
  // leaves neither. The value is not carried over.
  if (IsSlow()) {
    hasteRateCount = slowRateCount = agilityCounter = 0;
    return true;
  }
  return RaiseRecord(hasteRateCount, value);
}

bool DATA::UpdateSlow(int value) {
  if (value < 1) return false;
  if (IsHaste()) {
    hasteRateCount = slowRateCount = agilityCounter = 0;
  } else if (!RaiseRecord(slowRateCount, value)) {
    return false;
  }
  // Set both when slowness begins or grows and when it merely ends haste. A refused value leaves
  // it alone.
  IsCompulsionTurnRecovery = true;
  return true;
}

bool DATA::ClearSlow() {
  if (!IsSlow()) return false;
  slowRateCount = 0;
  IsCompulsionTurnRecovery = false;
  return true;
}

// The element that most equipped vorns share wins, and a tie gives NONE. Fire, water, water gives
// water, while three different elements give NONE.
void DATA::UpdateElement() {
  elementType = ELEMENT::TYPE::NONE;
  int64_t most = 0;
  const std::string* leader = nullptr;
  for (const VORN& slot : equippedVorns) {
    if (!slot.vorn) continue;
    const std::string& element = slot.vorn->Property();
    const int64_t count = std::ranges::count_if(equippedVorns, [&](const VORN& other) {
      return other.vorn && other.vorn->Property() == element;
    });
    // A filled slot counts itself, so the first one always gets here and sets the leader before it
    // is read below.
    if (count > most) {
      most = count;
      leader = &element;
      elementType = ELEMENT::Element::GetType(element);
    } else if (count == most && element != *leader) {
      elementType = ELEMENT::TYPE::NONE;
    }
  }
}

int DATA::AddExperience(int value) {
  const auto& dungeon = run::Map().dungeonData;
  const int most = dungeon ? dungeon->GetStageMaxExp() : CONST::STAGE_MAX_EXPERIENCE;
  const int64_t before = experience;
  // The sum is made in 64 bits, so it cannot overflow before it is limited. With a limit of
  // 1500000, adding 500 to 1499900 answers 100, and taking 50 from 30 answers -30.
  experience = before + value < 0 ? 0 : Bounded(std::min<int64_t>(before + value, most));
  return Bounded(experience - before);
}

int DATA::AddArrow(int value) {
  const int64_t before = arrow;
  // Arrows above the limit are dropped: 97 and 5 more make 99, and the answer is 2.
  arrow = Bounded(std::clamp<int64_t>(before + value, 0, CONST::MAX_ARROW));
  return Bounded(before + value < 0 ? before : arrow - before);
}

bool DATA::IsInBagItem(const Json& json) const {
  const std::string code = TextOf(&json, "itemCode");
  const auto hasCode = [&](int excelId) {
    const auto row = ExcelDataManager::Instance()->GetItemData(excelId);
    return row && row->ItemCode == code;
  };

  int64_t need = IntOf(&json, "val");
  // Each call lowers what is still needed, so it must run only once for an item. A need of 5 is
  // met by 3 in the bag and 2 in exbag.
  const auto isEnoughWith = [&](int count) { return (need -= count) < 1; };
  for (const BAG& item : bag) {
    // Skips empty slots and entries that are their own parent. Items inside folders count.
    if (item.itemNo == 0 || item.itemNo == item.parentNo) continue;
    if ((code == "all" || hasCode(item.excelId)) && isEnoughWith(item.stackCount)) return true;
  }
  // Goes on with what the bag left open. Even a need of 0 takes at least one matching item to
  // answer true.
  return std::ranges::any_of(
      exbag, [&](const EXBAG& item) { return hasCode(item.itemId) && isEnoughWith(item.itemNum); });
}

float DATA::braveChainBonus() const {
  // With the default of 0.1, a chain of 3 gives 0.3.
  return static_cast<float>(braveChainCount) * Configure::GetFloat("Game.BraveChainBonus", 0.1f);
}

void DATA::Countup(int& count) { AddTo(count, 1); }

bool DATA::RaiseRecord(int& record, int value) {
  // Only a greater value counts: 3 on a running 5 changes nothing and answers false, and so does
  // another 5.
  if (value <= record) return false;
  record = value;
  return true;
}

}  // namespace RogueLib::PLAYER
