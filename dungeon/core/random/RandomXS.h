/*
 * Puts a seeded Xorshift behind the counting interface, so that a seed and a count restore its
 * state.
 */
#pragma once

#include "dungeon/core/random/RandomBase.h"
#include "foundation/random/Xorshift.h"

namespace RogueLib::Random {

// The generator of runs and battles.
class RandomXS final : public RandomBase {
 public:
  // Replay calls the virtual NextUInt32, so it must wait until raw_ exists.
  explicit RandomXS(int seed, int count = 0) : RandomBase(seed), raw_(seed) { Replay(count); }

  uint32_t NextUInt32() override {
    ++baseCounter;
    return raw_.Next();
  }

 private:
  Xorshift raw_;
};

}  // namespace RogueLib::Random
