/*
 * Encrypts bytes with AES under a key made from the caller's password, writes them to a file and
 * reads such files back. The constructor takes the initialisation vector from the secrets, and
 * each call uses that same one, so a file can only be read back under the password and the setting
 * it was written with.
 */
#include "foundation/store/FileEncryptDecrypt.h"

#include <algorithm>

#include "engine/system/Files.h"
#include "foundation/cipher/Aes.h"
#include "foundation/cipher/FileCrypt.h"
#include "foundation/cipher/FileHash.h"
#include "foundation/store/Secrets.h"

namespace MarloxLib {

FileEncryptDecrypt::FileEncryptDecrypt() {
  const std::string& secret = Secrets::Get("FileEncryptDecrypt.rgbIV");
  // Checked before copying, because the copy writes as many bytes as the secret has into an array
  // of 16.
  if (secret.size() != rgbIV.size()) {
    throw engine::Error("The setting 'Secret.FileEncryptDecrypt.rgbIV' needs 16 characters");
  }
  std::ranges::copy(secret, rgbIV.begin());
}

std::array<uint8_t, 32> FileEncryptDecrypt::convertPasswordToByte(std::string_view password) {
  return FileManager::FileCrypt::KeyOfText(password);
}

void FileEncryptDecrypt::EncryptSave(const std::string& fileName, std::string_view password,
                                     std::string_view bytes) const {
  int length = 0;
  std::string md5;
  EncryptSave(fileName, password, bytes, length, md5);
}

void FileEncryptDecrypt::EncryptSave(const std::string& fileName, std::string_view password,
                                     std::string_view bytes, int& length, std::string& md5) const {
  const std::string data = Aes::Encrypt(bytes, convertPasswordToByte(password), rgbIV);
  // The results are set only after the file has been replaced; when that throws, the caller's
  // variables are unchanged. Both describe the encrypted bytes, since those are what a later check
  // reads from the disk.
  engine::Files::Replace(fileName, data);
  length = int(data.size());
  md5 = FileManager::FileHash::CalcMD5(data);
}

std::string FileEncryptDecrypt::DecryptLoad(const std::string& fileName,
                                            std::string_view password) const {
  const auto bytes = engine::Files::Read(fileName);
  if (!bytes) throw engine::Error("cannot read " + fileName + ": there is no such file");
  return Decrypt(*bytes, password);
}

std::string FileEncryptDecrypt::Decrypt(std::string_view bytes, std::string_view password) const {
  if (bytes.empty()) return {};
  return Aes::Decrypt(bytes, convertPasswordToByte(password), rgbIV);
}

}  // namespace MarloxLib
