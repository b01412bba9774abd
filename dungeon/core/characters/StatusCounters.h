#pragma once

#include <string_view>

#include "dungeon/core/damage/Calculation.h"

namespace RogueLib {

// The 28 timed conditions of a character, bad and good, each one counter (see
// Calculation::newStateRateCount). Specials apply and clear them, the turn starts of player and
// enemies step them, in an order of their own since a step may draw, and the rules read them.
class StatusCounters {
 public:
  virtual ~StatusCounters() = default;

  int sleepRateCount = 0;
  int deepSleepRateCount = 0;
  int dormantRateCount = 0;
  int bindRateCount = 0;
  int bind2RateCount = 0;
  int stunRateCount = 0;
  int poisonRateCount = 0;
  int paralysisRateCount = 0;
  int blindRateCount = 0;
  int hallucinatoryRateCount = 0;
  int confuseRateCount = 0;
  int petrificationRateCount = 0;
  int weakenedRateCount = 0;
  int powerUpRateCount = 0;
  float powerUpValue = 0;  // what a powered-up enemy multiplies its attacks by
  int powerDownRateCount = 0;
  int berserkRateCount = 0;
  int protectRateCount = 0;
  int silenceRateCount = 0;
  int silence2RateCount = 0;
  int shellRateCount = 0;
  int sneakRateCount = 0;
  int invisibleRateCount = 0;
  int regenRateCount = 0;
  int hasteRateCount = 0;
  int slowRateCount = 0;
  int invincibleRateCount = 0;
  int sleepParalysisRateCount = 0;
  int keepBraveRateCount = 0;

  bool IsSleep() const { return sleepRateCount > 0; }
  bool IsDeepSleep() const { return deepSleepRateCount > 0; }
  bool IsDormant() const { return dormantRateCount > 0; }
  bool IsBind() const { return bindRateCount > 0; }
  bool IsBind2() const { return bind2RateCount > 0; }
  bool IsStun() const { return stunRateCount > 0; }
  bool IsPoison() const { return poisonRateCount > 0; }
  bool IsParalysis() const { return paralysisRateCount > 0; }
  bool IsBlind() const { return blindRateCount > 0; }
  bool IsHallucinatory() const { return hallucinatoryRateCount > 0; }
  bool IsConfuse() const { return confuseRateCount > 0; }
  bool IsPetrification() const { return petrificationRateCount > 0; }
  bool IsWeakened() const { return weakenedRateCount > 0; }
  bool IsPowerUp() const { return powerUpRateCount > 0; }
  bool IsPowerDown() const { return powerDownRateCount > 0; }
  bool IsBerserk() const { return berserkRateCount > 0; }
  bool IsProtect() const { return protectRateCount > 0; }
  bool IsSilence() const { return silenceRateCount > 0; }
  bool IsSilence2() const { return silence2RateCount > 0; }
  bool IsShell() const { return shellRateCount > 0; }
  bool IsSneak() const { return sneakRateCount > 0; }
  bool IsInvisible() const { return invisibleRateCount > 0; }
  bool IsRegen() const { return regenRateCount > 0; }
  bool IsHaste() const { return hasteRateCount > 0; }
  bool IsSlow() const { return slowRateCount > 0; }
  bool IsInvincible() const { return invincibleRateCount > 0; }
  bool IsSleepParalysis() const { return sleepParalysisRateCount > 0; }
  bool IsKeepBrave() const { return keepBraveRateCount > 0; }
  bool DoNotSleep() const { return !IsSleep() && !IsDeepSleep(); }

  // One turn; whether the status still runs.
  bool DigestionSleep() { return Calculation::newStateRateCount(sleepRateCount); }
  bool DigestionDeepSleep() { return Calculation::newStateRateCount(deepSleepRateCount); }
  bool DigestionDormant() { return Calculation::newStateRateCount(dormantRateCount); }
  bool DigestionBind() { return Calculation::newStateRateCount(bindRateCount); }
  bool DigestionBind2() { return Calculation::newStateRateCount(bind2RateCount); }
  bool DigestionStun() { return Calculation::newStateRateCount(stunRateCount); }
  bool DigestionPoison() { return Calculation::newStateRateCount(poisonRateCount); }
  bool DigestionParalysis() { return Calculation::newStateRateCount(paralysisRateCount); }
  bool DigestionBlind() { return Calculation::newStateRateCount(blindRateCount); }
  bool DigestionHallucinatory() { return Calculation::newStateRateCount(hallucinatoryRateCount); }
  bool DigestionConfuse() { return Calculation::newStateRateCount(confuseRateCount); }
  bool DigestionPetrification() { return Calculation::newStateRateCount(petrificationRateCount); }
  bool DigestionWeakened() { return Calculation::newStateRateCount(weakenedRateCount); }
  bool DigestionPowerUp() { return Calculation::newStateRateCount(powerUpRateCount); }
  bool DigestionPowerDown() { return Calculation::newStateRateCount(powerDownRateCount); }
  bool DigestionBerserk() { return Calculation::newStateRateCount(berserkRateCount); }
  bool DigestionProtect() { return Calculation::newStateRateCount(protectRateCount); }
  bool DigestionSilence() { return Calculation::newStateRateCount(silenceRateCount); }
  bool DigestionSilence2() { return Calculation::newStateRateCount(silence2RateCount); }
  bool DigestionShell() { return Calculation::newStateRateCount(shellRateCount); }
  bool DigestionSneak() { return Calculation::newStateRateCount(sneakRateCount); }
  bool DigestionInvisible() { return Calculation::newStateRateCount(invisibleRateCount); }
  bool DigestionRegen() { return Calculation::newStateRateCount(regenRateCount); }
  bool DigestionHaste() { return Calculation::newStateRateCount(hasteRateCount); }
  bool DigestionSlow() { return Calculation::newStateRateCount(slowRateCount); }
  bool DigestionInvincible() { return Calculation::newStateRateCount(invincibleRateCount); }
  bool DigestionSleepParalysis() { return Calculation::newStateRateCount(sleepParalysisRateCount); }
  bool DigestionKeepBrave() { return Calculation::newStateRateCount(keepBraveRateCount); }

  // Applies a status; whether it took. Most are refused while they run already; those that protect
  // are raised to a higher counter, and a chance to end counts as higher than "lasting".
  virtual bool UpdateSleep(int value);
  virtual bool UpdateDeepSleep(int value);
  virtual bool UpdateDormant(int value);
  virtual bool UpdateBind(int value) { return Begin(bindRateCount, value); }
  virtual bool UpdateBind2(int value) { return Begin(bind2RateCount, value); }
  virtual bool UpdateStun(int value) { return Begin(stunRateCount, value); }
  virtual bool UpdatePoison(int value) { return Begin(poisonRateCount, value); }
  virtual bool UpdateParalysis(int value) { return Begin(paralysisRateCount, value); }
  virtual bool UpdateBlind(int value) { return Begin(blindRateCount, value); }
  virtual bool UpdateHallucinatory(int value) { return Begin(hallucinatoryRateCount, value); }
  virtual bool UpdateConfuse(int value) { return Begin(confuseRateCount, value); }
  virtual bool UpdatePetrification(int value) { return Begin(petrificationRateCount, value); }
  virtual bool UpdateWeakened(int value) { return Begin(weakenedRateCount, value); }
  virtual bool UpdatePowerUp(int value, float val);  // a factor of 0 means 1.5
  virtual bool UpdatePowerDown(int value) { return Begin(powerDownRateCount, value); }
  virtual bool UpdateBerserk(int value) { return Begin(berserkRateCount, value); }
  virtual bool UpdateProtect(int value) { return Raise(protectRateCount, value); }
  virtual bool UpdateSilence(int value) { return Begin(silenceRateCount, value); }
  virtual bool UpdateSilence2(int value) { return Begin(silence2RateCount, value); }
  virtual bool UpdateShell(int value) { return Begin(shellRateCount, value); }
  virtual bool UpdateSneak(int value) { return Begin(sneakRateCount, value); }
  virtual bool UpdateInvisible(int value) { return Raise(invisibleRateCount, value); }
  virtual bool UpdateRegen(int value) { return Begin(regenRateCount, value); }
  virtual bool UpdateHaste(int) { return false; }  // the player and the enemies have rules
  virtual bool UpdateSlow(int) { return false; }   // the player and the enemies have rules
  virtual bool UpdateInvincible(int value) { return Raise(invincibleRateCount, value); }
  virtual bool UpdateSleepParalysis(int value);  // ends the other ailments first
  virtual bool UpdateKeepBrave(int value) { return Raise(keepBraveRateCount, value); }

  // Ends a status; whether there was one.
  void WakedUp() { sleepRateCount = deepSleepRateCount = 0; }
  bool ClearDormant() { return End(dormantRateCount); }
  bool ClearBind() { return End(bindRateCount); }
  bool ClearBind2() { return End(bind2RateCount); }
  bool ClearStun() { return End(stunRateCount); }
  bool ClearPoison() { return End(poisonRateCount); }
  bool ClearParalysis() { return End(paralysisRateCount); }
  bool ClearBlind() { return End(blindRateCount); }
  bool ClearHallucinatory() { return End(hallucinatoryRateCount); }
  bool ClearConfuse() { return End(confuseRateCount); }
  bool ClearPetrification() { return End(petrificationRateCount); }
  bool ClearWeakened() { return End(weakenedRateCount); }
  bool ClearPowerUp();
  bool ClearPowerDown() { return End(powerDownRateCount); }
  bool ClearBerserk() { return End(berserkRateCount); }
  bool ClearProtect() { return End(protectRateCount); }
  bool ClearSilence() { return End(silenceRateCount); }
  bool ClearSilence2() { return End(silence2RateCount); }
  bool ClearShell() { return End(shellRateCount); }
  bool ClearSneak() { return End(sneakRateCount); }
  bool ClearInvisible() { return End(invisibleRateCount); }
  bool ClearRegen() { return End(regenRateCount); }
  bool ClearHaste() { return End(hasteRateCount); }
  virtual bool ClearSlow() { return End(slowRateCount); }
  bool ClearInvincible() { return End(invincibleRateCount); }
  bool ClearSleepParalysis(bool super);  // else it is only cut short, to end at its next step
  bool ClearKeepBrave() { return End(keepBraveRateCount); }

  // By the names that skills use, in any case. "sleep" holds in deep sleep as well.
  virtual bool IsStatus(std::string_view type) const;

  // Whether anything runs but the second bind and the second silence; good conditions count.
  virtual bool IsStatusAilment() const;
  virtual void ResetStatusAilment();  // leaves dormancy, the second bind and the second silence
  virtual void ResetStatusAilmentForSleep();

 protected:
  StatusCounters() = default;
  StatusCounters(const StatusCounters&) = default;
  StatusCounters& operator=(const StatusCounters&) = default;

  void ClearStatusCounters();  // all of them, as for a new character

 private:
  static bool Begin(int& counter, int value);
  static bool Raise(int& counter, int value);
  static bool End(int& counter);
};

}  // namespace RogueLib
