/*
 * Chains one seed through Spread into four state words, then replays.
 */
#include "dungeon/core/RandomXS.h"

namespace RogueLib::Random {
namespace {

constexpr uint32_t Spread(uint32_t word) { return 1812433253u * (word ^ (word >> 30)); }

}  // namespace

RandomXS::RandomXS(int seed, int count) : RandomBase(seed) {
  w = Spread(static_cast<uint32_t>(seed));
  // Seed 0 gives w 0 but x 1, avoiding the all-zero state xorshift never leaves.
  x = Spread(w) + 1;
  y = Spread(x) + 2;
  z = Spread(y) + 3;
  Replay(count);
}

}  // namespace RogueLib::Random
