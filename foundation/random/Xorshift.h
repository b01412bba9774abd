#pragma once

#include <cstdint>

// The raw numbers of the game's seeded generators: xorshift with 128 bits of state.
class Xorshift {
 public:
  explicit Xorshift(int32_t seed) {
    words_[3] = Spread(uint32_t(seed));
    words_[0] = Spread(words_[3]) + 1;
    words_[1] = Spread(words_[0]) + 2;
    words_[2] = Spread(words_[1]) + 3;
  }

  uint32_t Next() {
    const uint32_t last = words_[(count_ + 3) & 3];
    uint32_t& oldest = words_[count_ & 3];
    const uint32_t t = oldest ^ (oldest << 11);
    oldest = last ^ (last >> 19) ^ t ^ (t >> 8);
    ++count_;
    return oldest;
  }

 private:
  static uint32_t Spread(uint32_t word) { return 1812433253u * (word ^ (word >> 30)); }

  uint32_t words_[4];  // a ring: moving the words at every draw would take four times as long
  uint32_t count_ = 0;
};
