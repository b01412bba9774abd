#pragma once

#include <array>
#include <cstdint>

// SFMT-19937, the twister whose state is made anew in blocks of 128 bits.
class Sfmt {
 public:
  explicit Sfmt(int32_t seed);

  uint32_t Next() {
    if (next_ == kWords) Regenerate();
    return state_[next_++];
  }

 private:
  static constexpr int kBlocks = 156;
  static constexpr int kWords = 4 * kBlocks;

  void Regenerate();

  int next_ = kWords;
  std::array<uint32_t, kWords> state_;  // word 0 of a block is its least significant one
};
