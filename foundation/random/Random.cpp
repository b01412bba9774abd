/*
 * Makes every kind of random value from the 32-bit draws of NextUInt32. How many draws a call
 * takes is part of its behaviour: changing it shifts all later values of the same generator.
 */
#include "foundation/random/Random.h"

#include <algorithm>

#include "engine/system/Clock.h"

namespace MarloxLib::Qs::Random {

namespace {

double Unit(uint32_t draw) { return draw * 0x1p-32; }

}  // namespace

uint64_t RandomBase::NextUInt64() {
  // Separate statements fix the order of the two draws.
  const uint64_t high = NextUInt32();
  const uint64_t low = NextUInt32();
  return high << 32 | low;
}

int64_t RandomBase::NextInt64() { return int64_t(NextUInt64()); }

void RandomBase::NextBytes(std::span<uint8_t> buffer) {
  uint32_t draw = 0;
  for (size_t i = 0; i < buffer.size(); ++i) {
    // One draw serves four bytes, lowest first; five bytes take two draws.
    draw = i % 4 == 0 ? NextUInt32() : draw >> 8;
    buffer[i] = uint8_t(draw);
  }
}

double RandomBase::NextDouble() {
  const uint64_t bits = NextUInt64();
  return double(bits >> 11) * 0x1p-53;
}

float RandomBase::NextFloat() { return float(Unit(NextUInt32())); }

int32_t RandomBase::RangeInt(int32_t min, int32_t max) {
  // Takes no draw. Otherwise the bounds may come in either order, and doubles keep the width from
  // overflowing.
  if (min == max) return min;
  const double low = std::min(min, max);
  const double width = double(std::max(min, max)) + 1 - low;
  return int32_t(low + width * Unit(NextUInt32()));
}

bool RandomBase::Probability(int32_t rate) {
  if (rate < 1) return false;
  if (rate > 99) return true;
  // A rate of 25 accepts 0 to 24 out of 0 to 99.
  return int32_t(Unit(NextUInt32()) * 100) < rate;
}

int32_t RandomBase::ListLots(std::span<const int32_t> list, int32_t maxcount) {
  int32_t left = int32_t(Unit(NextUInt32()) * maxcount);
  for (size_t i = 0; i < list.size(); ++i) {
    if (list[i] == 0) continue;
    left -= list[i];
    if (left < 1) return int32_t(i);
  }
  // One past the last index: no entry was chosen.
  return int32_t(list.size());
}

int32_t Utility::NewSeed() { return int32_t(engine::Clock::LocalNowTicks()); }

}  // namespace MarloxLib::Qs::Random
