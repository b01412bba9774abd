#include "foundation/cipher/Aes.h"

#include <memory>

#include <openssl/evp.h>

#include "foundation/cipher/FileCrypt.h"

namespace {

enum class Direction { Decrypt = 0, Encrypt = 1 };

std::string Run(Direction direction, std::string_view data, const Aes::Key& key, const Aes::Iv& iv,
                bool fill) {
  const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(
      EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
  std::string result(data.size() + iv.size(), '\0');
  auto* out = reinterpret_cast<uint8_t*>(result.data());
  const auto* in = reinterpret_cast<const uint8_t*>(data.data());
  int size = 0, rest = 0;
  const bool done = context &&
                    EVP_CipherInit_ex(context.get(), EVP_aes_256_cbc(), nullptr, key.data(),
                                      iv.data(), int(direction)) &&
                    EVP_CIPHER_CTX_set_padding(context.get(), fill) &&
                    EVP_CipherUpdate(context.get(), out, &size, in, int(data.size())) &&
                    EVP_CipherFinal_ex(context.get(), out + size, &rest);
  if (!done) throw CryptographicError("The data does not fit the cipher or its key");
  result.resize(size + rest);
  return result;
}

}  // namespace

std::string Aes::Encrypt(std::string_view data, const Key& key, const Iv& iv) {
  return Run(Direction::Encrypt, data, key, iv, true);
}

std::string Aes::Decrypt(std::string_view data, const Key& key, const Iv& iv) {
  return Run(Direction::Decrypt, data, key, iv, true);
}

std::string Aes::DecryptWithFill(std::string_view data, const Key& key, const Iv& iv) {
  return Run(Direction::Decrypt, data, key, iv, false);
}
