#pragma once

#include <array>

#include "dungeon/core/RandomBase.h"

namespace RogueLib::Random {

// SFMT-19937 behind the same interface, for scripts and tools. No run uses it.
class RandomMT final : public RandomBase {
 public:
  explicit RandomMT(int seed, int count = 0);

  uint32_t NextUInt32() override;

 private:
  static constexpr int N = 156;  // blocks of 128 bits
  static constexpr int N32 = 4 * N;

  void Certify();
  void Regenerate();

  int idx = N32;
  std::array<uint32_t, N32> sfmt;  // word 0 of a block is its least significant one
};

}  // namespace RogueLib::Random
