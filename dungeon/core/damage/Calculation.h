#pragma once

#include <algorithm>
#include <cstdint>

namespace RogueLib {

// Sums and products of the rules are taken in 64 bits, and stop at the limits of 32.
constexpr int Bounded(int64_t value) {
  return static_cast<int>(std::clamp<int64_t>(value, INT32_MIN, INT32_MAX));
}
inline void AddTo(int& value, int64_t more) { value = Bounded(value + more); }
constexpr int64_t PercentOf(int whole, int percent) { return int64_t{whole} * percent / 100; }

// The small arithmetic that the rules of the dungeon share. Scripts use it as well.
class Calculation {
 public:
  static constexpr int ContinuousState = 127;  // a status that lasts until something clears it

  // Halves go to the even neighbour. Beyond 32 bits the nearest limit, 0 for no number.
  static int RoundHalfEven(float value);
  static int Truncate(float value);  // toward zero, with the same limits

  static int CalcPercent(int a, int percent) { return CalcPercent(a, static_cast<float>(percent)); }
  static int CalcPercent(int a, float percent);
  static int CalcValueMaxMin(int a, int b, int max, int min);

  // Throws `count` dice and adds `adjust`. A die of 6 shows 1 to 5.
  static int RollDice(int base, int count, int adjust);

  static float calcDistance(int x1, int y1, int x2, int y2);

  // One turn of a status counter: 0 is off, 1 to 126 are turns left, 127 and 255 last, 129 to 254
  // end in each turn with a chance of (counter - 128) percent, which takes a draw of the run.
  // Answers whether the status still runs.
  static bool newStateRateCount(int& counter);

  // The counter of a status that ends each turn with this chance in percent.
  static constexpr int RandomRate(int rate) { return rate == 0 ? 0 : rate + 128; }

  static int64_t getSortValue();  // whole seconds since 1970

  // Numbers of old saves, back to their sign.
  static constexpr int ByteToInt(uint8_t a) { return static_cast<int8_t>(a); }
  static constexpr int UShortToInt(uint16_t a) { return static_cast<int16_t>(a); }

  static void Register();
};

}  // namespace RogueLib
