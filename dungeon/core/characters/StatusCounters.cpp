/*
 * Starts, extends and ends statuses that are held as plain counters, where 0 means not running.
 * Begin, Raise and End change a single counter and answer whether they did; the Update and Clear
 * methods add the rules between statuses. The table ties each counter to its name and its groups,
 * and the queries and resets that cover many statuses walk through it.
 */
#include "dungeon/core/characters/StatusCounters.h"

#include "foundation/text/Text.h"

namespace RogueLib {
namespace {

// The counter is a pointer to a member, so one constant table serves every character; it is
// applied with this->*.
struct Status {
  std::string_view name;
  int StatusCounters::*counter;
  bool isAilment;       // counts for IsStatusAilment
  bool isReset;         // ended by ResetStatusAilment
  bool isResetBySleep;  // ended by ResetStatusAilmentForSleep
};

// The flags are independent: dormant counts as an ailment, yet neither reset ends it. bind2 and
// silence2 are in no group and are reached only by name and by ClearStatusCounters. A counter
// without a row here is missed by all of these loops.
constexpr Status kStatuses[] = {
    {"sleep", &StatusCounters::sleepRateCount, true, true, true},
    {"deepsleep", &StatusCounters::deepSleepRateCount, true, true, true},
    {"dormant", &StatusCounters::dormantRateCount, true, false, false},
    {"bind", &StatusCounters::bindRateCount, true, true, true},
    {"bind2", &StatusCounters::bind2RateCount, false, false, false},
    {"stun", &StatusCounters::stunRateCount, true, true, false},
    {"poison", &StatusCounters::poisonRateCount, true, true, true},
    {"paralysis", &StatusCounters::paralysisRateCount, true, true, false},
    {"blind", &StatusCounters::blindRateCount, true, true, true},
    {"hallucinatory", &StatusCounters::hallucinatoryRateCount, true, true, true},
    {"confuse", &StatusCounters::confuseRateCount, true, true, true},
    {"petrification", &StatusCounters::petrificationRateCount, true, true, false},
    {"weakened", &StatusCounters::weakenedRateCount, true, true, true},
    {"powerup", &StatusCounters::powerUpRateCount, true, true, false},
    {"powerdown", &StatusCounters::powerDownRateCount, true, true, false},
    {"berserk", &StatusCounters::berserkRateCount, true, true, false},
    {"protect", &StatusCounters::protectRateCount, true, true, false},
    {"silence", &StatusCounters::silenceRateCount, true, true, true},
    {"silence2", &StatusCounters::silence2RateCount, false, false, false},
    {"shell", &StatusCounters::shellRateCount, true, true, false},
    {"sneak", &StatusCounters::sneakRateCount, true, true, false},
    {"invisible", &StatusCounters::invisibleRateCount, true, true, false},
    {"regen", &StatusCounters::regenRateCount, true, true, false},
    {"haste", &StatusCounters::hasteRateCount, true, true, false},
    {"slow", &StatusCounters::slowRateCount, true, true, true},
    {"invincible", &StatusCounters::invincibleRateCount, true, true, false},
    {"sleepparalysis", &StatusCounters::sleepParalysisRateCount, true, true, true},
    {"keepbrave", &StatusCounters::keepBraveRateCount, true, true, false},
};

}  // namespace

// A running status is not refreshed: with 3 left, a value of 10 is refused and 3 stays.
bool StatusCounters::Begin(int& counter, int value) {
  if (value < 1 || counter != 0) return false;
  counter = value;
  return true;
}

// Only a longer run replaces the present one: 3 becomes 5, but 5 does not become 3.
bool StatusCounters::Raise(int& counter, int value) {
  if (counter >= value) return false;
  counter = value;
  return true;
}

bool StatusCounters::End(int& counter) {
  if (counter < 1) return false;
  counter = 0;
  return true;
}

bool StatusCounters::UpdateSleep(int value) {
  if (dormantRateCount != 0 || deepSleepRateCount != 0) return false;
  return Begin(sleepRateCount, value);
}

// Light sleep is cleared only once deep sleep has begun, so a refused call leaves it running.
bool StatusCounters::UpdateDeepSleep(int value) {
  if (dormantRateCount != 0 || !Begin(deepSleepRateCount, value)) return false;
  sleepRateCount = 0;
  return true;
}

// While this counter runs, UpdateSleep and UpdateDeepSleep refuse.
bool StatusCounters::UpdateDormant(int value) {
  if (!Begin(dormantRateCount, value)) return false;
  WakedUp();
  return true;
}

// A val of 0 stands for a strength of 1.5. A refused call keeps the old strength, while a longer
// run brings its own, even if that is weaker.
bool StatusCounters::UpdatePowerUp(int value, float val) {
  if (!Raise(powerUpRateCount, value)) return false;
  powerUpValue = val == 0 ? 1.5f : val;
  return true;
}

bool StatusCounters::UpdateSleepParalysis(int value) {
  if (sleepParalysisRateCount >= value) return false;
  // The reset clears sleepParalysisRateCount too, so the new value must be written after it.
  // Helpful statuses such as haste and protect end here as well.
  ResetStatusAilment();
  sleepParalysisRateCount = value;
  return true;
}

bool StatusCounters::ClearPowerUp() {
  if (!End(powerUpRateCount)) return false;
  powerUpValue = 0;
  return true;
}

// Without super the status is only cut short: 5 becomes 1, and a counter already at 1 is left
// alone with the answer false.
bool StatusCounters::ClearSleepParalysis(bool super) {
  if (super) return End(sleepParalysisRateCount);
  if (sleepParalysisRateCount < 2) return false;
  sleepParalysisRateCount = 1;
  return true;
}

// "sleep" and "acid" are answered before the table is searched, so the row for sleep is never used
// here. An unknown word answers false.
bool StatusCounters::IsStatus(std::string_view type) const {
  if (EqualIgnoringCase(type, "sleep")) return !DoNotSleep();
  if (EqualIgnoringCase(type, "acid")) return IsWeakened();
  for (const Status& status : kStatuses) {
    if (EqualIgnoringCase(type, status.name)) return this->*status.counter > 0;
  }
  return false;
}

// Despite the name, helpful statuses such as haste and regen count too.
bool StatusCounters::IsStatusAilment() const {
  for (const Status& status : kStatuses) {
    if (status.isAilment && this->*status.counter != 0) return true;
  }
  return false;
}

void StatusCounters::ResetStatusAilment() {
  for (const Status& status : kStatuses) {
    if (status.isReset) this->*status.counter = 0;
  }
}

// Leaves stun, paralysis and petrification running, along with helpful statuses such as haste.
void StatusCounters::ResetStatusAilmentForSleep() {
  for (const Status& status : kStatuses) {
    if (status.isResetBySleep) this->*status.counter = 0;
  }
}

// Ignores the flags, so dormant, bind2 and silence2 end here too.
void StatusCounters::ClearStatusCounters() {
  for (const Status& status : kStatuses) this->*status.counter = 0;
}

}  // namespace RogueLib
