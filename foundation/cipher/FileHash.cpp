/*
 * Computes an MD5 digest through OpenSSL and writes it out as hexadecimal digits.
 */
#include "foundation/cipher/FileHash.h"

#include <cstdint>

#include <openssl/evp.h>

#include "engine/system/Error.h"

namespace FileManager {

std::string FileHash::CalcMD5(std::string_view data) {
  std::string text(32, '0');
  if (data.empty()) return text;
  uint8_t digest[EVP_MAX_MD_SIZE];
  if (!EVP_Digest(data.data(), data.size(), digest, nullptr, EVP_md5(), nullptr)) {
    throw engine::Error("MD5 is not available");
  }
  for (size_t i = 0; i < text.size(); ++i) {
    // Even places take the high half of a byte: 0xAF gives 'a', then 'f'.
    text[i] = "0123456789abcdef"[digest[i / 2] >> (i % 2 ? 0 : 4) & 0xF];
  }
  return text;
}

}  // namespace FileManager
