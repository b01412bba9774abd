#pragma once

#include "dungeon/core/random/RandomBase.h"
#include "foundation/random/Sfmt.h"

namespace RogueLib::Random {

// The twister behind the same interface, for scripts and tools. No run uses it.
class RandomMT final : public RandomBase {
 public:
  explicit RandomMT(int seed, int count = 0) : RandomBase(seed), raw_(seed) { Replay(count); }

  uint32_t NextUInt32() override {
    ++baseCounter;
    return raw_.Next();
  }

 private:
  Sfmt raw_;
};

}  // namespace RogueLib::Random
