// The start of an enemy's turn: what runs out, who wakes, and how many actions it gets.

#include "dungeon/enemy/World.h"
#include "foundation/Configure.h"

namespace RogueLib {
namespace {

using Counter = int StatusCounters::*;
using Statuses = StatusCounters;

// A turn of a status may take a draw, so these orders are part of every recording.
constexpr Counter kWearInDungeon[] = {
    &Statuses::dormantRateCount,       &Statuses::bindRateCount,
    &Statuses::stunRateCount,          &Statuses::poisonRateCount,
    &Statuses::paralysisRateCount,     &Statuses::blindRateCount,
    &Statuses::hallucinatoryRateCount, &Statuses::powerUpRateCount,
    &Statuses::powerDownRateCount,     &Statuses::confuseRateCount,
    &Statuses::petrificationRateCount, &Statuses::weakenedRateCount,
    &Statuses::berserkRateCount,       &Statuses::protectRateCount,
    &Statuses::silenceRateCount,       &Statuses::shellRateCount,
    &Statuses::sneakRateCount,         &Statuses::regenRateCount,
    &Statuses::invincibleRateCount,    &Statuses::invisibleRateCount,
};
// The same order as in the dungeon, with bind2RateCount and silence2RateCount put in after their
// plain counterparts. In the dungeon TurnStart handles those two apart, since there they wait for
// HasFightBegun. Sleep, haste and slow are in neither list: RecoverySleepStatus and GainActions
// count them.
constexpr Counter kWearInPartyBattle[] = {
    &Statuses::dormantRateCount,    &Statuses::bindRateCount,
    &Statuses::bind2RateCount,      &Statuses::stunRateCount,
    &Statuses::poisonRateCount,     &Statuses::paralysisRateCount,
    &Statuses::blindRateCount,      &Statuses::hallucinatoryRateCount,
    &Statuses::powerUpRateCount,    &Statuses::powerDownRateCount,
    &Statuses::confuseRateCount,    &Statuses::petrificationRateCount,
    &Statuses::weakenedRateCount,   &Statuses::berserkRateCount,
    &Statuses::protectRateCount,    &Statuses::silenceRateCount,
    &Statuses::silence2RateCount,   &Statuses::shellRateCount,
    &Statuses::sneakRateCount,      &Statuses::regenRateCount,
    &Statuses::invincibleRateCount, &Statuses::invisibleRateCount,
};

void Wear(EnemyClass& enemy, std::span<const Counter> counters) {
  for (const Counter counter : counters) Calculation::newStateRateCount(enemy.*counter);
}

// A count of 3 becomes 2, then 1, and the next call removes the entry. An entry without a "turn"
// reads as 0 and goes at once. Larger counts drop by one, except ContinuousState, which stands
// still.
void CountDown(DriverParams& params, std::string_view key) {
  if (!params.Has(key)) return;
  const int turns = params.Number(key, "turn").value_or(0);
  if (turns < 2) {
    params.Remove(key);
  } else if (turns != Calculation::ContinuousState) {
    params.SetNumber(key, "turn", turns - 1);
  }
}

// A boss and its guard stay bound and silent until the floor's event has begun the fight.
bool HasFightBegun() {
  return MapManager::GetEventCommandVariable("activeboss") != 0 ||
         MapManager::GetEventCommandVariable("NotSpawnBoss") != 0;
}

}  // namespace

void EnemyClass::ClearTurnFlags() {
  isTurnEndedFlag = isTurnAttackedFromPlayerFlag = false;
  isTurnCompletedAttackFlag = isTurnCompletedAttackCheckFlag = false;
}

// Makes the saved places equal to the present one, so CheckMovedPosition sees no move until the
// position changes again.
void EnemyClass::StayPut() {
  saveNewPosition = saveTurnStartPosition = position;
  saveNewDirection = direction;
}

// Returns its speed.
int EnemyClass::GainActions() {
  // The script runs before haste and slow are counted, so what it changes in them still tells in
  // this turn's speed.
  FuncLua("BeforeTurnStart");
  if (hasteRateCount != 0 && !DigestionHaste()) agilityCounter = 0;
  if (slowRateCount != 0 && !DigestionSlow()) agilityCounter = 0;
  // Haste and slow together cancel out. With an agility of 100, haste alone gives 200 and slow
  // alone 50.
  const int speed =
      IsHaste() == IsSlow() ? agility : Calculation::CalcPercent(agility, IsHaste() ? 200 : 50);
  CalculateTurnCount(speed);
  return speed;
}

// Flags are cleared and the place is saved even for a dead enemy or one without an active turn;
// only the countdowns need IsActiveTurn.
void EnemyClass::TurnStart(bool turnRecoveryFlag) {
  ClearTurnFlags();
  IsActiveTurn = turnRecoveryFlag && !IsDead();
  if (IsActiveTurn) {
    for (const char* key : {"DANGER_ESCAPE", "NotENCHANT", "NotCOUNTER"}) {
      CountDown(driverParams, key);
    }
    // Unlike the keys above, this entry is not removed when its count runs out: it goes on to 0
    // and below. Without a "turn" it starts from 1 and so becomes 0.
    if (IsDriverParam("SUICIDE")) {
      driverParams.SetNumber("SUICIDE", "turn",
                             driverParams.Number("SUICIDE", "turn").value_or(1) - 1);
    }
    IsDangerEscape = false;
    RecoverySleepStatus(true, false);
  }
  // Asked after RecoverySleepStatus, so an enemy freed just now still gets its actions this turn.
  // One that is still held skips GainActions, and with it the BeforeTurnStart script and the wear
  // of its statuses.
  if (IsSleepParalysis()) {
    turnCounter = 0;
  } else if (IsActiveTurn && GainActions() > 0) {
    // Reached only with a speed above 0, so an enemy that gains no actions keeps its statuses for
    // as long.
    Wear(*this, kWearInDungeon);
    if ((bind2RateCount != 0 || silence2RateCount != 0) && HasFightBegun()) {
      DigestionBind2();
      DigestionSilence2();
    }
  }
  StayPut();
}

// Party battles wear statuses here and not in PVPTurnStart, whether or not the enemy is held or
// has any speed.
void EnemyClass::PVPTurnRecovery() {
  if (IsDead()) return;
  RecoverySleepStatus(true, false);
  Wear(*this, kWearInPartyBattle);
}

void EnemyClass::PVPTurnSkillCharge() {
  if (!IsDead()) pvpData.skillTurnCountDown();
}

void EnemyClass::PVPTurnStart(bool turnRecoveryFlag) {
  ClearTurnFlags();
  IsActiveTurn = turnRecoveryFlag && !IsDead() && !IsGhost;
  // Taken before RecoverySleepStatus can free the enemy: one that wakes in this call still loses
  // its turn, unlike in TurnStart.
  const bool wasHeld = IsSleepParalysis();
  if (IsActiveTurn) {
    // Counts down only if IsDangerEscape was set since the last active turn, so this must stay
    // ahead of the line that clears the flag.
    if (IsDangerEscape && IsDriverParam("DANGER_ESCAPE")) {
      world::DevLog("DANGER_ESCAPE");
      CountDown(driverParams, "DANGER_ESCAPE");
      if (!IsDriverParam("DANGER_ESCAPE")) world::DevLog("remove DANGER_ESCAPE");
    }
    CountDown(driverParams, "NotENCHANT");
    CountDown(driverParams, "NotCOUNTER");
    IsDangerEscape = false;
    // Passes false because PVPTurnRecovery already counts sleep and deep sleep down; true would
    // take a second turn off them.
    RecoverySleepStatus(false, false);
  }
  if (wasHeld) {
    turnCounter = 0;
  } else if (IsActiveTurn) {
    GainActions();
  }
  StayPut();
}

// Returns true only if the enemy was still asleep after the check for sleep paralysis and is awake
// at the end. The end of a sleep paralysis alone is shown and resets agilityCounter, but returns
// false.
bool EnemyClass::RecoverySleepStatus(bool isTurnStart, bool isAttacked) {
  if (IsPetrification() || IsDormant()) return false;
  if (IsSleepParalysis()) {
    if (DigestionSleepParalysis()) return false;
    if (IsDriverParam("BOMB") && HitPointShare() <= kBombDormantShare) {
      UpdateDormant(Calculation::ContinuousState);
    }
    world::ShowWaking(*this);
    agilityCounter = 0;
  }
  if (DoNotSleep()) return false;

  if (IsDeepSleep()) {
    if (isTurnStart) DigestionDeepSleep();
  } else if (sleepRateCount == Calculation::ContinuousState) {
    // Does not depend on isTurnStart: outside the dungeon a lasting sleep ends at the first call,
    // inside it each call may roll.
    run::InDungeon() ? RollWaking(isAttacked) : WakedUp();
  } else if (isTurnStart) {
    DigestionSleep();
  }
  if (!DoNotSleep()) return false;
  world::ShowWaking(*this);
  agilityCounter = 0;
  return true;
}

// A lasting sleep ends by the noise of the player: next to it, or coming into its room.
void EnemyClass::RollWaking(bool isAttacked) {
  // The quiet value lowers both chances: a skill sum of 12.7 counts as 12, and a sneak of 5 makes
  // it 17, so a wakeupCall of 30 leaves 13. The two rolls are independent, and the second is drawn
  // even if the first has woken the enemy; skipping it would shift every later draw.
  const PlayerClass& player = run::Player();
  const float quietSteps = run::PlayerSide().CollectPassiveSkillSum("on_awake", false, false);
  const int quiet = Calculation::Truncate(quietSteps) + player.adjust.sneak;
  if (Configure::GetBool("Game.Debug.ShowEnemyAwakeRate")) {
    Configure::Log("Game.Debug.ShowEnemyAwakeRate",
                   "起こす確率" + std::to_string(CONST::WAKEUP_NEIGHBOR - quiet));
  }
  if (isAttacked || (!player.IsInvisible() && IsPlayerNeighbor8Around())) {
    if (run::Dice().Probability(CONST::WAKEUP_NEIGHBOR - quiet)) WakedUp();
  }
  if (player.IsActiveTurn && !player.IsInvisible() && player.wakeupCall > 0 &&
      IsSameRoomTarget(player)) {
    if (run::Dice().Probability(player.wakeupCall - quiet)) WakedUp();
  }
}

void EnemyClass::ConsumptionTurnCounter(int point) {
  turnCounter = std::max(turnCounter - point, 0);
}

// Lowers the counter to no less than half: with 5 left, an n of 1 gives 2, and an n of 4 gives 4.
// Only -1 empties it.
void EnemyClass::SkipTurn(int n) { turnCounter = n == -1 ? 0 : std::max(n, turnCounter / 2); }

// A start position of zero counts as not set and runs no script. The position is read again after
// the script, so a move made by the script itself does not count as a new one at the next call.
void EnemyClass::CheckMovedPosition() {
  if (!saveTurnStartPosition.IsZero() && saveTurnStartPosition != position) {
    FuncLua("AfterMovedPosition");
  }
  saveTurnStartPosition = position;
}

}  // namespace RogueLib
