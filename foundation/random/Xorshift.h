#pragma once

#include <cstdint>

// The raw numbers of the game's seeded generators: xorshift with 128 bits of state.
class Xorshift {
 public:
  explicit Xorshift(int32_t seed) {
    w = Spread(uint32_t(seed));
    x = Spread(w) + 1;
    y = Spread(x) + 2;
    z = Spread(y) + 3;
  }

  uint32_t Next() {
    const uint32_t t = x ^ (x << 11);
    x = y;
    y = z;
    z = w;
    w = w ^ (w >> 19) ^ t ^ (t >> 8);
    return w;
  }

 private:
  static uint32_t Spread(uint32_t word) { return 1812433253u * (word ^ (word >> 30)); }

  uint32_t w, x, y, z;
};
