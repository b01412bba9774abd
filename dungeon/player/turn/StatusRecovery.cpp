// One turn of each of the player's statuses. A step may draw, so their order is part of the run.

#include <initializer_list>

#include "dungeon/player/Tools.h"

namespace RogueLib {
namespace {

// Whether the status has ended just now.
bool RunsOut(int& counter) { return counter != 0 && !Calculation::newStateRateCount(counter); }

// Takes a step on each counter in the order listed and drops the result, for statuses whose end
// needs no message or other work here.
void StepSilently(std::initializer_list<int*> counters) {
  for (int* counter : counters) RunsOut(*counter);
}

// The amplifier goes back to 1 whenever the counter stands at 0, not just on the turn it runs out,
// so no amplifier outlasts its counter.
void StepAmplifier(int& counter, float& amplifier) {
  RunsOut(counter);
  if (counter == 0) amplifier = 1;
}

void StepSleep(PlayerClass& player) {
  if (player.DoNotSleep()) return;
  player.m().ResetCombo();
  // The conditional yields the counter itself, not a copy. Just one moves in a turn: while deep
  // sleep is above 0, ordinary sleep waits.
  RunsOut(player.deepSleepRateCount != 0 ? player.deepSleepRateCount : player.sleepRateCount);
  // Asked again after the step, since the end of one counter need not be the end of sleep.
  if (!player.DoNotSleep()) return TellOfPlayer(Message::StillAsleep);
  COMMAND::Helper::AddSE("information");
  TellOfPlayer(Message::WokeUp);
  player.agilityCounter = 0;
}

}  // namespace

void PlayerManager::turnExecuteStatusRecovery() {
  PlayerClass& p = playerClass;
  StepSleep(p);
  if (RunsOut(p.bindRateCount)) {
    COMMAND::Helper::AddSE("information");
    TellOfPlayer(Message::BindEnded);
  }
  StepSilently({&p.stunRateCount, &p.poisonRateCount, &p.paralysisRateCount, &p.blindRateCount,
                &p.hallucinatoryRateCount, &p.powerUpRateCount, &p.keepBraveRateCount});
  if (RunsOut(p.confuseRateCount)) TellOfPlayer(Message::ConfusionEnded);
  StepSilently({&p.petrificationRateCount, &p.weakenedRateCount, &p.berserkRateCount,
                &p.protectRateCount, &p.silenceRateCount, &p.shellRateCount, &p.sneakRateCount,
                &p.regenRateCount, &p.invincibleRateCount, &p.invisibleRateCount});
  if (RunsOut(p.mapEyeRateCount)) {
    // The draw mode changes before the refresh, so that the player's view is rebuilt under the new
    // mode.
    run::Map().SetDrawMapMode("UNVIEWMAP");
    run::Map().UpdatePlayer();
  }
  StepSilently({&p.enemyEyeRateCount, &p.itemEyeRateCount, &p.trapEyeRateCount});

  // StepAmplifier does not report an end, so the state before it is kept. The message comes only
  // on the turn the counter goes from above 0 to 0.
  const bool wasGuarded = p.damageFloorRateCount != 0;
  StepAmplifier(p.damageFloorRateCount, p.amplifierDamageFloor);
  if (wasGuarded && p.damageFloorRateCount == 0) {
    Say(Message::FloorGuardEnded, p.name);
    StopDashMode();
  }
  StepAmplifier(p.attributeFireRateCount, p.amplifierAttributeFire);
  StepAmplifier(p.attributeWaterRateCount, p.amplifierAttributeWater);
  StepAmplifier(p.attributeTreeRateCount, p.amplifierAttributeTree);
  StepAmplifier(p.attributeLightRateCount, p.amplifierAttributeLight);
  StepAmplifier(p.attributeDarkRateCount, p.amplifierAttributeDark);
}

}  // namespace RogueLib
