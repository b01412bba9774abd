/*
 * Changes the plain state of an enemy: it puts statuses on it, empties its slot, and fills it from
 * a row or from the other half of a split. Statuses are set through Overwrite, save for haste,
 * slow and sleep paralysis, which have rules of their own. Reset, ResetCommonProcessing and Copy
 * share ClearBelongingsAndMarks, and whatever should outlast it has to be set after it.
 */
#include "dungeon/enemy/EnemyData.h"

#include "dungeon/enemy/World.h"

namespace RogueLib::ENEMY {

// The new value wins even when it is shorter: 2 turns put over 5 leave 2. A negative value becomes
// 0, and the answer is true even then.
bool DATA::Overwrite(int& counter, int value) {
  ClearSleepParalysis(false);
  counter = std::max(value, 0);
  return true;
}

bool DATA::UpdateSleep(int value) {
  // Sleep paralysis ends even when the sleep is then refused because the enemy is dormant or in
  // deep sleep.
  ClearSleepParalysis(false);
  return dormantRateCount == 0 && deepSleepRateCount == 0 && Overwrite(sleepRateCount, value);
}

bool DATA::UpdateDeepSleep(int value) {
  ClearSleepParalysis(false);
  return dormantRateCount == 0 && sleepRateCount == 0 && Overwrite(deepSleepRateCount, value);
}

bool DATA::UpdateDormant(int value) {
  // Other kinds of sleep do not refuse dormancy, as they do each other: the enemy is woken first,
  // then the counter is written.
  WakedUp();
  return Overwrite(dormantRateCount, value);
}

bool DATA::UpdateHallucinatory(int value) {
  // It turns round only when the status begins, in no room or on a door; renewing it does not turn
  // it again. The test needs the old counter, so it stands before Overwrite.
  if (hallucinatoryRateCount == 0 && (inRoomNo == 0 || run::Cell(position).isDoorBit)) {
    direction = DirectionHelper::InvertDirection(direction);
    SetTargetToExitPathway();
  }
  return Overwrite(hallucinatoryRateCount, value);
}

bool DATA::UpdatePowerUp(int value, float val) {
  powerUpValue = val == 0 ? 2.0f : val;
  return Overwrite(powerUpRateCount, value);
}

void DATA::CancelHasteAndSlow() { hasteRateCount = slowRateCount = agilityCounter = 0; }

bool DATA::UpdateHaste(int value) {
  ClearSleepParalysis(false);
  if (value <= 0) return true;
  // Haste on a slowed enemy only cancels the slowness and starts no haste of its own. Otherwise
  // the longer count stays: 4 turns over 10 leave 10.
  if (IsSlow()) {
    CancelHasteAndSlow();
  } else if (hasteRateCount < value) {
    hasteRateCount = value;
    if (agility < 100) turnCounter = 1;
  }
  return true;
}

bool DATA::UpdateSlow(int value) {
  ClearSleepParalysis(false);
  if (value <= 0) return true;
  // The mirror of UpdateHaste: slowness on a hasted enemy leaves it with neither.
  if (IsHaste()) {
    CancelHasteAndSlow();
  } else {
    slowRateCount = std::max(slowRateCount, value);
  }
  return true;
}

bool DATA::UpdateSleepParalysis(int value) {
  if (!CharacterData::UpdateSleepParalysis(value)) return false;
  // It has ended the invisibility, too.
  run::Scene().ShowEnemy(enemyNo, run::Cell(position).isViewmapBit != 0);
  return true;
}

void DATA::ClearBelongingsAndMarks() {
  haveItemNo = haveVornNo = haveVornLevel = 0;
  turnExecuteCount = moveStopCounter = 0;
  IsMinimap = IsEscapePlayer = IsDangerEscape = IsLastAttackedPlayer = false;
  // The first flag also marks an unmasked enemy or a thief that has stolen, so clearing it hides
  // the one and lets the other start afresh.
  IsBitParam1 = IsBitParam2 = IsBitParam3 = IsBitParam4 = false;
  IsBitParam5 = IsBitParam6 = IsBitParam7 = IsBitParam8 = false;
  floatParam1 = floatParam2 = floatParam3 = floatParam4 = 0;
  intParam1 = intParam2 = intParam3 = intParam4 = 0;
}

void DATA::Reset() {
  CharacterData::Reset();
  ClearBelongingsAndMarks();
  elementType = ELEMENT::TYPE::NONE;
  excelId = mimeticExcelId = haveExperience = moveWaitCounter = 0;
  targetPosition.Clear();
  actionMode = ACTION_MODE::NONE;
  IsViewPlayer = IsAttackedPlayer = false;
}

void DATA::ResetCommonProcessing(const Master::Enemy& excelEnemyData, bool resetFlag) {
  const Master::Enemy& row = excelEnemyData;
  direction = DIRECTION::SOUTH;
  level = 1;
  hitPoint = maxHitPoint = std::max(row.HitPoint, 1);  // a small rate must not make it stillborn
  tacticalPoint = 100;
  attack = row.AttackAdjust;
  defense = row.DefenseAdjust;
  agility = row.Agility;
  agilityCounter = gold = turnCounter = 0;
  IsActiveTurn = false;
  // Read from the cell under it, so the position must be set by now.
  if (MapManager::HasInstance()) inRoomNo = run::Cell(position).roomNo;

  // Without the flag, ailments and sleep stay as they are, while stats and belongings are set anew
  // in any case. The sleep is rolled after the waking, which would undo it.
  if (resetFlag) {
    ResetStatusAilment();
    WakedUp();
    if (run::InDungeon()) RollSleep(row);
    IsViewPlayer = IsAttackedPlayer = false;
  }

  ClearBelongingsAndMarks();
  elementType = ELEMENT::Element::GetType(row.Property);
  excelId = mimeticExcelId = row.Id;
  haveExperience = row.Experience;
  targetPosition = position;
  moveWaitCounter = row.MoveWaitCounter;
  actionMode = ACTION_MODE::NONE;
}

void DATA::RollSleep(const Master::Enemy& row) {
  constexpr int kLasting = Calculation::ContinuousState;
  // A limited count is taken as it stands, without a draw; a lasting sleep has to pass one.
  if (row.SleepRate != kLasting || run::Dice().Probability(CONST::ENEMY_SPAWN_SLEEP)) {
    sleepRateCount = row.SleepRate;
  }
  if (row.DeepsleepRate == kLasting) {
    deepSleepRateCount = kLasting;
  } else if (run::Dice().Probability(row.DeepsleepRate)) {
    // The same rate is first the chance of deep sleep and then the basis of its length.
    deepSleepRateCount = Calculation::RandomRate(row.DeepsleepRate);
  }

  const auto asks = [&](char letter) { return row.ExtraData.find(letter) != std::string::npos; };
  // The letters overrule the rolls above, and 'a' comes last, so it wins over 's' and 'd'.
  if (asks('s')) sleepRateCount = kLasting;
  if (asks('d')) deepSleepRateCount = kLasting;
  if (asks('a')) WakedUp();
}

void DATA::Copy(const DATA& target, const Master::Enemy& excelEnemyData) {
  CharacterData::Copy(target);
  ClearBelongingsAndMarks();
  IsViewPlayer = IsAttackedPlayer = false;
  elementType = target.elementType;
  mimeticExcelId = target.mimeticExcelId;
  haveExperience = target.haveExperience;
  targetPosition = target.targetPosition;
  actionMode = target.actionMode;
  // ClearBelongingsAndMarks has just cleared both flags, so they are taken over only here: a half
  // of a fleeing enemy flees too.
  IsEscapePlayer = target.IsEscapePlayer;
  IsDangerEscape = target.IsDangerEscape;
  excelId = excelEnemyData.Id;
  moveWaitCounter = excelEnemyData.MoveWaitCounter;
}

}  // namespace RogueLib::ENEMY
