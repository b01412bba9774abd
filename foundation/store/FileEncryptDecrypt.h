#pragma once

// Keeps the saved run and the counter of obtained items in files under a password that their owner
// supplies. Plain AES, unlike the other stores. Failures throw.

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

namespace MarloxLib {

class FileEncryptDecrypt {
 public:
  FileEncryptDecrypt();

  // Up to 32 characters below U+0100 as bytes, then zeros.
  static std::array<uint8_t, 32> convertPasswordToByte(std::string_view password);

  void EncryptSave(const std::string& fileName, std::string_view password,
                   std::string_view bytes) const;

  // `length` and `md5` describe the file, as DataPrefs::SetNext wants them.
  void EncryptSave(const std::string& fileName, std::string_view password, std::string_view bytes,
                   int& length, std::string& md5) const;

  std::string DecryptLoad(const std::string& fileName, std::string_view password) const;
  std::string Decrypt(std::string_view bytes, std::string_view password) const;  // empty for empty

 private:
  std::array<uint8_t, 16> rgbIV;
};

}  // namespace MarloxLib
