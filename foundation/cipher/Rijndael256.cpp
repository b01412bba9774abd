/*
 * Builds its tables at compile time from arithmetic in the field, then runs the cipher on eight
 * columns of 32 bits. The constructor spreads the key into 15 round keys; Encrypt and Decrypt load
 * a block into columns, walk those keys in opposite order and store the result in place. Gather
 * moves rows and exchanges bytes in one step, and Mixed does the column mixing by table.
 */
#include "foundation/cipher/Rijndael256.h"

#include <bit>

namespace {

using Bytes = std::array<uint8_t, 256>;
using Words = std::array<uint32_t, 256>;

// By how many columns each row of a block is moved.
constexpr int kShift[4] = {0, 1, 3, 4};

// Products in the field of 256 elements that the cipher works in.
constexpr uint8_t Double(uint8_t a) { return uint8_t(a << 1 ^ (a & 0x80 ? 0x1B : 0)); }

constexpr uint8_t Multiply(uint8_t a, uint8_t b) {
  uint8_t product = 0;
  for (; b; b >>= 1, a = Double(a)) product ^= b & 1 ? a : 0;
  return product;
}

// A byte's inverse in the field, spread over all bits.
constexpr Bytes MakeSubstitutes() {
  Bytes substitutes{};
  // Powers of 3 reach all 255 nonzero bytes before returning to 1, so the loop fills all but entry
  // 0. In its last pass both are 1: the spread is 0x1F, and with 0x63 the entry is 0x7C.
  uint8_t power = 1, inverse = 1;
  do {
    power = Multiply(power, 3);
    inverse = Multiply(inverse, 0xF6);  // which undoes a multiplication by 3
    uint8_t spread = inverse;
    for (int i = 1; i <= 4; ++i) spread ^= std::rotl(inverse, i);
    substitutes[power] = spread ^ 0x63;
  } while (power != 1);
  substitutes[0] = 0x63;
  return substitutes;
}

constexpr Bytes Inverse(const Bytes& bytes) {
  Bytes inverse{};
  for (int i = 0; i < 256; ++i) inverse[bytes[i]] = uint8_t(i);
  return inverse;
}

// What a byte in row 0 adds to its column when the column is mixed; the other rows add the same,
// turned by whole bytes.
constexpr Words MakeMix(const std::array<uint8_t, 4>& factors) {
  Words mix{};
  for (int i = 0; i < 256; ++i) {
    for (int row = 0; row < 4; ++row) {
      mix[i] |= uint32_t(Multiply(uint8_t(i), factors[row])) << 8 * row;
    }
  }
  return mix;
}

constexpr Bytes kSubstitutes = MakeSubstitutes();
constexpr Bytes kOriginals = Inverse(kSubstitutes);
// The factors run down the column from row 0: the entry for byte 1 is 0x03010102.
constexpr Words kMix = MakeMix({2, 1, 1, 3});
constexpr Words kUnmix = MakeMix({14, 9, 13, 11});

constexpr uint8_t Row(uint32_t column, int row) { return uint8_t(column >> 8 * row); }

uint32_t Mixed(const Words& mix, uint32_t column) {
  uint32_t result = 0;
  for (int row = 0; row < 4; ++row) result ^= std::rotl(mix[Row(column, row)], 8 * row);
  return result;
}

uint32_t Substituted(uint32_t column) {
  uint32_t result = 0;
  for (int row = 0; row < 4; ++row) result |= uint32_t(kSubstitutes[Row(column, row)]) << 8 * row;
  return result;
}

// One column of a block whose rows were moved and whose bytes were exchanged.
template <class Columns>
uint32_t Gather(const Columns& from, int column, int direction, const Bytes& exchange) {
  uint32_t result = 0;
  for (int row = 0; row < 4; ++row) {
    // The mask wraps at both ends: for column 0 and direction -1, row 1 comes from column 7.
    const uint32_t source = from[(column + direction * kShift[row]) & 7];
    result |= uint32_t(exchange[Row(source, row)]) << 8 * row;
  }
  return result;
}

// The column type is private to the class and cannot be named here, so it comes as a template
// argument.
template <class Columns>
Columns Load(Rijndael256::Block block) {
  Columns columns{};
  for (int i = 0; i < Rijndael256::kBlockSize; ++i) {
    columns[i / 4] |= uint32_t(block[i]) << 8 * (i % 4);
  }
  return columns;
}

template <class Columns>
void Store(const Columns& columns, Rijndael256::Block block) {
  for (int i = 0; i < Rijndael256::kBlockSize; ++i) block[i] = Row(columns[i / 4], i % 4);
}

}  // namespace

Rijndael256::Rijndael256(const Key& key) {
  // Block is a span of writable bytes, so the const key cannot be loaded directly.
  Key copy = key;
  keys_[0] = Load<Columns>(copy);
  uint8_t constant = 1;
  for (int round = 1; round <= kRounds; ++round) {
    const Columns& last = keys_[round - 1];
    Columns& next = keys_[round];
    next[0] = last[0] ^ Substituted(std::rotr(last[7], 8)) ^ constant;
    for (int i = 1; i < kColumns; ++i) {
      next[i] = last[i] ^ (i == 4 ? Substituted(next[3]) : next[i - 1]);
    }
    // Runs 1, 2, 4 up to 0x80, then 0x1B, where Double folds the lost bit back.
    constant = Double(constant);
  }
}

void Rijndael256::Encrypt(Block block) const {
  Columns state = Load<Columns>(block);
  for (int i = 0; i < kColumns; ++i) state[i] ^= keys_[0][i];
  for (int round = 1; round <= kRounds; ++round) {
    // Gather reads columns up to four away, so it needs the state from before the round.
    const Columns last = state;
    for (int i = 0; i < kColumns; ++i) {
      const uint32_t column = Gather(last, i, 1, kSubstitutes);
      state[i] = (round < kRounds ? Mixed(kMix, column) : column) ^ keys_[round][i];
    }
  }
  Store(state, block);
}

void Rijndael256::Decrypt(Block block) const {
  Columns state = Load<Columns>(block);
  for (int round = kRounds; round > 0; --round) {
    for (int i = 0; i < kColumns; ++i) {
      state[i] ^= keys_[round][i];
      // Encrypt leaves out the mixing in its last round, so the first round undone here has none
      // to undo.
      if (round < kRounds) state[i] = Mixed(kUnmix, state[i]);
    }
    const Columns last = state;
    for (int i = 0; i < kColumns; ++i) state[i] = Gather(last, i, -1, kOriginals);
  }
  for (int i = 0; i < kColumns; ++i) state[i] ^= keys_[0][i];
  Store(state, block);
}
