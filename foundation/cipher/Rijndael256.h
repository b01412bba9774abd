#pragma once

// Rijndael with blocks and keys of 256 bits. AES is the same cipher with blocks of 128 bits: the
// two cannot read each other's files.

#include <array>
#include <cstdint>
#include <span>

class Rijndael256 {
 public:
  static constexpr int kBlockSize = 32;
  using Key = std::array<uint8_t, 32>;
  using Block = std::span<uint8_t, kBlockSize>;

  explicit Rijndael256(const Key& key);
  void Encrypt(Block block) const;
  void Decrypt(Block block) const;

 private:
  static constexpr int kColumns = 8;
  static constexpr int kRounds = 14;
  using Columns = std::array<uint32_t, kColumns>;  // row 0 is the low byte of a column

  std::array<Columns, kRounds + 1> keys_;
};
