/*
 * Seeds the state and remakes all 624 words in one pass whenever Next has handed out the last. The
 * constructor leaves next_ at its end value, so the first draw already regenerates and the seeded
 * words themselves are never returned.
 */
#include "foundation/random/Sfmt.h"

#include <bit>

namespace {

constexpr int kFarBlock = 122;
constexpr int kBlockShift = 8;  // bits by which whole blocks are moved
constexpr int kLeft = 18;
constexpr int kRight = 11;
constexpr uint32_t kMask[4] = {0xdfffffef, 0xddfecb7f, 0xbffaffff, 0xbffffff6};
constexpr uint32_t kParity[4] = {0x00000001, 0x00000000, 0x00000000, 0x13c9e684};

}  // namespace

Sfmt::Sfmt(int32_t seed) {
  state_[0] = uint32_t(seed);
  for (int i = 1; i < kWords; ++i) {
    state_[i] = 1812433253u * (state_[i - 1] ^ (state_[i - 1] >> 30)) + uint32_t(i);
  }
  // Without this, the numbers of a few seeds would repeat early.
  int ones = 0;
  for (int i = 0; i < 4; ++i) ones += std::popcount(state_[i] & kParity[i]);
  // kParity[0] is 1, so this flips one counted bit and makes the count odd.
  if (ones % 2 == 0) state_[0] ^= kParity[0];
}

void Sfmt::Regenerate() {
  const uint32_t* beforeLast = &state_[kWords - 8];
  const uint32_t* last = &state_[kWords - 4];
  for (int block = 0; block < kBlocks; ++block) {
    uint32_t* const own = &state_[4 * block];
    // From block 34 on, this reads blocks already remade in this pass: (34 + 122) % 156 = 0.
    const uint32_t* const far = &state_[4 * ((block + kFarBlock) % kBlocks)];
    uint32_t made[4];
    for (int i = 0; i < 4; ++i) {
      const uint32_t fromBelow = i > 0 ? own[i - 1] >> (32 - kBlockShift) : 0;
      const uint32_t fromAbove = i < 3 ? beforeLast[i + 1] << (32 - kBlockShift) : 0;
      made[i] = own[i] ^ (own[i] << kBlockShift | fromBelow) ^ ((far[i] >> kRight) & kMask[i]) ^
                (beforeLast[i] >> kBlockShift | fromAbove) ^ (last[i] << kLeft);
    }
    // Stored only now, because made[i] needs the old own[i - 1].
    for (int i = 0; i < 4; ++i) own[i] = made[i];
    beforeLast = last;
    last = own;
  }
  next_ = 0;
}
