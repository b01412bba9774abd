/*
 * Holds the arithmetic that the rules share: rounding, percentages, dice, distances and the
 * stepping of status counters. Float results are brought to int through RoundHalfEven, so they
 * clamp alike. Dice and some counters draw from the run's generator, so the order of calls affects
 * later draws.
 */
#include "dungeon/core/damage/Calculation.h"

#include <cmath>
#include <limits>

#include "dungeon/Run.h"
#include "engine/object/Registry.h"
#include "engine/system/Clock.h"
#include "engine/system/Error.h"

namespace RogueLib {

// Ties go to the even neighbour under the default rounding mode: 2.5 gives 2 and 3.5 gives 4. NaN
// gives 0, and values beyond int stop at its limits, as casting them would be undefined.
int Calculation::RoundHalfEven(float value) {
  if (std::isnan(value)) return 0;
  const double rounded = std::nearbyint(static_cast<double>(value));
  if (rounded >= std::numeric_limits<int>::max()) return std::numeric_limits<int>::max();
  if (rounded <= std::numeric_limits<int>::min()) return std::numeric_limits<int>::min();
  return static_cast<int>(rounded);
}

// The fraction is cut towards zero first, so 2.9 gives 2 and -2.9 gives -2; the second call merely
// adds the clamping.
int Calculation::Truncate(float value) { return RoundHalfEven(std::trunc(value)); }

int Calculation::CalcPercent(int a, float percent) {
  if (a == 0 || percent == 0) return 0;
  // 5 at 50 percent is 2.5 and gives 2, while 7 at 50 percent is 3.5 and gives 4.
  return RoundHalfEven(static_cast<float>(a) * percent / 100.0f);
}

int Calculation::CalcValueMaxMin(int a, int b, int max, int min) {
  const int sum = a + b;
  if (sum > max) return max;
  return sum < min ? min : sum;
}

int Calculation::RollDice(int base, int count, int adjust) {
  constexpr int kMostDice = 100'000;
  if (count > kMostDice) throw engine::Error("too many dice");
  // A base of 0 draws nothing from the generator; a count of 0 or less also leaves just adjust.
  if (base == 0) return adjust;
  for (int i = 0; i < count; ++i) adjust += run::Dice().RangeInt(1, base);
  return adjust;
}

float Calculation::calcDistance(int x1, int y1, int x2, int y2) {
  const float dx = static_cast<float>(x2 - x1);
  const float dy = static_cast<float>(y2 - y1);
  return std::sqrt(dx * dx + dy * dy);
}

// Counters 1 to 126 are turns left: 2 steps to 1 and answers true, then to 0 and answers false.
// 127 and 255 last without change. From 129 to 254 the excess over 128 is the chance to end, so
// 178 draws with 50. Only this last kind draws, and a negative counter becomes 0.
bool Calculation::newStateRateCount(int& counter) {
  if (counter == 0 || counter == 128) return false;
  if (counter == 127 || counter == 255) return true;
  if (counter < 128) {
    counter = counter > 0 ? counter - 1 : 0;
    return counter != 0;
  }
  if (!run::Dice().Probability(counter - 128)) return true;
  counter = 0;
  return false;
}

int64_t Calculation::getSortValue() {
  constexpr int64_t kTicksUntil1970 = 621355968000000000;
  // A tick is 100 nanoseconds, so this gives whole seconds since 1970; calls within the same
  // second get equal values.
  return (engine::Clock::UtcNowTicks() - kTicksUntil1970) / 10000000;
}

namespace {

// A script cannot lend a number, so the new counter comes back beside the answer.
struct StateStep {
  bool GoesOn = false;
  int Counter = 0;
};

// The step works on a copy, so a script has to store Counter back itself.
StateStep StepOfState(int counter) {
  const bool goesOn = Calculation::newStateRateCount(counter);
  return {goesOn, counter};
}

}  // namespace

void Calculation::Register() {
  engine::Registry::Class<StateStep>("RogueLib.StateStep")
      .ForScripts()
      .Fields<&StateStep::GoesOn, &StateStep::Counter>();
  engine::Registry::Class<Calculation>("RogueLib.Calculation")
      .ForScripts()
      .Fields<&Calculation::ContinuousState>()
      .Operation<engine::Taking<int, int>(&Calculation::CalcPercent)>("CalcPercent")
      .Operation<engine::Taking<int, float>(&Calculation::CalcPercent)>("CalcPercent")
      .Operations<&Calculation::CalcValueMaxMin, &Calculation::RollDice, &Calculation::calcDistance,
                  &Calculation::RandomRate>()
      .Operation<&StepOfState>("newStateRateCount")
      .Operations<&Calculation::getSortValue, &Calculation::ByteToInt, &Calculation::UShortToInt>();
}

}  // namespace RogueLib
