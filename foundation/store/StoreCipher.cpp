#include "foundation/store/StoreCipher.h"

#include "foundation/store/Secrets.h"
#include "foundation/text/Text.h"

using FileManager::FileCrypt;

StoreCipher::StoreCipher(const std::string& className)
    : key_(FileCrypt::KeyOfText(Secrets::Get(className + ".AESKEY"))),
      iv_(FileCrypt::KeyOfText(Secrets::Get(className + ".AESIV"))) {}

std::string StoreCipher::Encrypt(std::string_view text) const {
  return FileCrypt::EncryptAES(text, key_, iv_);
}

std::string StoreCipher::Decrypt(std::string_view bytes) const {
  std::string text = FileCrypt::DecryptAES(bytes, key_, iv_);
  // Another key can give bytes that end like a text by chance.
  if (!IsUtf8(text)) throw CryptographicError("The deciphered data is no text");
  return text;
}
