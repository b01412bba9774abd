#include "dungeon/core/RandomMT.h"

namespace RogueLib::Random {
namespace {

constexpr int POS1 = 122;
constexpr int SL1 = 18;
constexpr int SR1 = 11;
constexpr int kWideShift = 8;  // bits by which whole blocks are shifted, in both directions
constexpr uint32_t MSK[4] = {0xdfffffef, 0xddfecb7f, 0xbffaffff, 0xbffffff6};
constexpr uint32_t PARITY[4] = {0x00000001, 0x00000000, 0x00000000, 0x13c9e684};

}  // namespace

RandomMT::RandomMT(int seed, int count) : RandomBase(seed) {
  sfmt[0] = static_cast<uint32_t>(seed);
  for (int i = 1; i < N32; ++i) {
    sfmt[i] = 1812433253u * (sfmt[i - 1] ^ (sfmt[i - 1] >> 30)) + i;
  }
  Certify();
  Replay(count);
}

// Flips one bit of the few seeds whose sequence would otherwise repeat too early.
void RandomMT::Certify() {
  uint32_t inner = 0;
  for (int i = 0; i < 4; ++i) inner ^= sfmt[i] & PARITY[i];
  for (int shift = 16; shift > 0; shift /= 2) inner ^= inner >> shift;
  if ((inner & 1) == 0) sfmt[0] ^= PARITY[0];
}

void RandomMT::Regenerate() {
  const uint32_t* c = &sfmt[N32 - 8];  // the blocks written two steps and one step before
  const uint32_t* d = &sfmt[N32 - 4];
  for (int block = 0; block < N; ++block) {
    uint32_t* a = &sfmt[4 * block];
    const uint32_t* b = &sfmt[4 * ((block + POS1) % N)];
    uint32_t r[4];
    for (int i = 0; i < 4; ++i) {
      const uint32_t carried = i > 0 ? a[i - 1] >> (32 - kWideShift) : 0;
      const uint32_t borrowed = i < 3 ? c[i + 1] << (32 - kWideShift) : 0;
      r[i] = a[i] ^ (a[i] << kWideShift) ^ carried ^ ((b[i] >> SR1) & MSK[i]) ^
             (c[i] >> kWideShift) ^ borrowed ^ (d[i] << SL1);
    }
    for (int i = 0; i < 4; ++i) a[i] = r[i];
    c = d;
    d = a;
  }
}

uint32_t RandomMT::NextUInt32() {
  ++baseCounter;
  if (idx >= N32) {
    Regenerate();
    idx = 0;
  }
  return sfmt[idx++];
}

}  // namespace RogueLib::Random
