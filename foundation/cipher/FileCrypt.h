#pragma once

// The ciphers of the files that the game keeps. Bytes travel in std::string, as in engine::Files.
// Input that cannot be deciphered throws a CryptographicError.

#include <array>
#include <cstdint>
#include <istream>
#include <memory>
#include <span>
#include <string>
#include <string_view>

#include "engine/system/Error.h"

class CryptographicError : public engine::Error {
 public:
  using Error::Error;
};

namespace FileManager {

class FileCrypt {
 public:
  using Key = std::array<uint8_t, 32>;

  // Leaves zero bytes alone and makes no others, so that either undoes the other. Changes the
  // buffer.
  static void EncryptXOR(std::span<char> buffer, std::string_view key);
  static void DecryptXOR(std::span<char> buffer, std::string_view key);

  // Not AES, whatever the name says: Rijndael with blocks of 32 bytes, chained (CBC), filled up by
  // PKCS#7. The same input always gives the same output.
  static std::string EncryptAES(std::string_view data, const Key& key, const Key& iv);
  static std::string DecryptAES(std::string_view data, const Key& key, const Key& iv);
  static std::string EncryptAES(std::string_view data, std::string_view key, std::string_view iv);
  static std::string DecryptAES(std::string_view data, std::string_view key, std::string_view iv);

  // The plain text of a stream, deciphered while it is read.
  static std::unique_ptr<std::istream> DecryptAESStream(std::unique_ptr<std::istream> input,
                                                        std::string_view key, std::string_view iv);

  // The characters of a text (UTF-8, each below U+0100) as bytes, then zeros. Longer texts and
  // other characters throw.
  static Key KeyOfText(std::string_view text);
};

}  // namespace FileManager
