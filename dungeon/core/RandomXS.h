#pragma once

#include "dungeon/core/RandomBase.h"

namespace RogueLib::Random {

// The generator of runs and battles: xorshift with 128 bits of state.
class RandomXS final : public RandomBase {
 public:
  explicit RandomXS(int seed, int count = 0);

  uint32_t NextUInt32() override {
    ++baseCounter;
    const uint32_t t = x ^ (x << 11);
    x = y;
    y = z;
    z = w;
    w = w ^ (w >> 19) ^ t ^ (t >> 8);
    return w;
  }

 private:
  uint32_t w, x, y, z;
};

}  // namespace RogueLib::Random
