/*
 * Converts between bytes and Base64 text with OpenSSL's block functions.
 */
#include "foundation/cipher/Base64.h"

#include <openssl/evp.h>

std::string ToBase64(std::string_view bytes) {
  // EVP_EncodeBlock also writes a closing zero byte, hence the 1: one byte of input needs 4 digits
  // and that zero, which resize then drops.
  std::string digits((bytes.size() + 2) / 3 * 4 + 1, '\0');
  digits.resize(EVP_EncodeBlock(reinterpret_cast<unsigned char*>(digits.data()),
                                reinterpret_cast<const unsigned char*>(bytes.data()),
                                int(bytes.size())));
  return digits;
}

std::string FromBase64(std::string_view digits) {
  std::string bytes(digits.size(), '\0');
  const int size =
      EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()),
                      reinterpret_cast<const unsigned char*>(digits.data()), int(digits.size()));
  // EVP_DecodeBlock returns -1 for malformed text.
  if (size <= 0) return {};
  // OpenSSL counts a byte for each sign that pads.
  bytes.resize(size - digits.ends_with("=") - digits.ends_with("=="));
  return bytes;
}
