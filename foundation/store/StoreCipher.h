#pragma once

// Enciphers the texts of one store under its secrets "<class>.AESKEY" and "<class>.AESIV".

#include <string>
#include <string_view>

#include "foundation/cipher/FileCrypt.h"

class StoreCipher {
 public:
  explicit StoreCipher(const std::string& className);

  std::string Encrypt(std::string_view text) const;
  std::string Decrypt(std::string_view bytes) const;  // throws when it is no text of this store

 private:
  FileManager::FileCrypt::Key key_;
  FileManager::FileCrypt::Key iv_;
};
