#pragma once

// AES with a key of 256 bits in CBC mode. What cannot be deciphered throws a CryptographicError.

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

class Aes {
 public:
  using Key = std::array<uint8_t, 32>;
  using Iv = std::array<uint8_t, 16>;

  static std::string Encrypt(std::string_view data, const Key& key, const Iv& iv);
  static std::string Decrypt(std::string_view data, const Key& key, const Iv& iv);

  // Leaves the bytes that filled up the last block where they are.
  static std::string DecryptWithFill(std::string_view data, const Key& key, const Iv& iv);
};
