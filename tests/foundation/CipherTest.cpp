/*
 * Holds the ciphers and the digest to known bytes, to the round trip and to the errors expected
 * for bad input. FileCrypt takes its key and IV as raw bytes or as text, and deciphers either a
 * string or a stream. FileEncryptDecrypt works with a password and needs its IV from Secrets when
 * it is constructed, so Secrets::Use has to come first.
 */
#include <sstream>

#include <gmock/gmock.h>

#include "engine/system/Files.h"
#include "foundation/cipher/FileCrypt.h"
#include "foundation/cipher/FileHash.h"
#include "foundation/store/FileEncryptDecrypt.h"
#include "foundation/store/Secrets.h"

namespace {

using FileManager::FileCrypt;
using FileManager::FileHash;
using MarloxLib::FileEncryptDecrypt;

// Reads two digits for each byte, so "4142" gives "AB". The text needs an even number of digits.
std::string FromHex(std::string_view hex) {
  std::string bytes;
  for (size_t i = 0; i < hex.size(); i += 2) {
    bytes += char(std::stoi(std::string(hex.substr(i, 2)), nullptr, 16));
  }
  return bytes;
}

// The bytes are copied without a check of their number, so the text must give exactly as many as a
// Key holds: 64 digits for 32 bytes.
FileCrypt::Key KeyFromHex(std::string_view hex) {
  FileCrypt::Key key;
  std::ranges::copy(FromHex(hex), key.begin());
  return key;
}

// Gives the bytes 0, 1, 2 and so on, so zeros and, from 129 bytes up, values above 127 are covered
// too.
std::string Counted(int size) {
  std::string bytes;
  for (int i = 0; i < size; ++i) bytes += char(i);
  return bytes;
}

const FileCrypt::Key kKey =
    KeyFromHex("000102030405060708090a0b0c0d0e0f101112131415161718191a1b1c1d1e1f");
const FileCrypt::Key kIv =
    KeyFromHex("ffeeddccbbaa99887766554433221100f0e0d0c0b0a090807060504030201000");

// The values come from rijndael.py beside this file.
TEST(FileCrypt, AgreesWithASecondRijndael) {
  EXPECT_EQ(FileCrypt::EncryptAES(Counted(40), kKey, kIv),
            FromHex("d096f7f33c59bd83229c116e8ff6c0c03f12c5ded0c570751d33f7d29b6a07cf"
                    "71511326020d034dc320b2f6164111a2194e44dab0754e5fddb94b88c1a2968a"));
  // An empty text still gives one full block of 32 bytes, which is padding throughout.
  EXPECT_EQ(FileCrypt::EncryptAES("", kKey, kIv),
            FromHex("6329bf2da26ef843b66adea25d93670db1be5e418aaf2c7574f3ae53c2e4880e"));
  EXPECT_EQ(FileCrypt::EncryptAES("a : 1 : Int32", "k1234567", "v7654321"),
            FromHex("96c83d7c1f2701171bc1a50b5afb57e5a9eff39715a4136ff424286c275ae472"));
}

TEST(FileCrypt, DecipherUndoes) {
  for (int size : {0, 1, 31, 32, 33, 200}) {
    const std::string plain = Counted(size);
    const std::string data = FileCrypt::EncryptAES(plain, "key", "iv");
    // Padding is added even to a full block: 31 bytes give 32, 32 give 64, and 200 give (6 + 1) *
    // 32 = 224.
    EXPECT_EQ(data.size(), size_t(size / 32 + 1) * 32);
    EXPECT_EQ(FileCrypt::DecryptAES(data, "key", "iv"), plain);

    const auto stream =
        FileCrypt::DecryptAESStream(std::make_unique<std::istringstream>(data), "key", "iv");
    EXPECT_EQ(std::string(std::istreambuf_iterator(*stream), {}), plain);
  }
}

TEST(FileCrypt, RefusesWhatIsNoCipherText) {
  const std::string data = FileCrypt::EncryptAES(Counted(40), kKey, kIv);
  std::string damaged = data;
  damaged[40] ^= 1;
  // In turn: nothing, 63 bytes that are no whole number of blocks, a first block that does not end
  // in padding, and a changed bit in the second block, where the padding is.
  for (const std::string& bad : {std::string(), data.substr(1), data.substr(0, 32), damaged}) {
    EXPECT_THROW(FileCrypt::DecryptAES(bad, kKey, kIv), CryptographicError);
  }
  const auto stream =
      FileCrypt::DecryptAESStream(std::make_unique<std::istringstream>(data.substr(0, 50)), "", "");
  std::string read(100, '\0');
  // Opening the cut stream must succeed; the error has to come out of read itself, not merely as a
  // state bit.
  EXPECT_THROW(stream->read(read.data(), 100), CryptographicError);
  EXPECT_THROW(FileCrypt::EncryptAES("", std::string(33, 'k'), ""), engine::Error);
  // A character of a key text becomes one byte, so U+00FF still fits and U+0100 does not.
  EXPECT_THROW(FileCrypt::EncryptAES("", "\u0100", ""), engine::Error);
  EXPECT_EQ(FileCrypt::KeyOfText("\u00FF")[0], 0xFF);
}

TEST(FileCrypt, XorKeepsZeros) {
  std::string buffer = FromHex("004142");
  FileCrypt::EncryptXOR(buffer, "A");
  // Zeros stay, and so does a byte equal to its key byte, which would otherwise become zero: 41 is
  // kept, while 42 ^ 41 = 03.
  EXPECT_EQ(buffer, FromHex("004103"));
  FileCrypt::DecryptXOR(buffer, "A");
  EXPECT_EQ(buffer, FromHex("004142"));

  buffer = FromHex("000000000010");
  FileCrypt::EncryptXOR(buffer, FromHex("0102"));
  // The key moves on over zeros as well: the sixth byte meets 02, and 10 ^ 02 = 12.
  EXPECT_EQ(buffer, FromHex("000000000012"));
}

TEST(FileHash, WritesTheDigest) {
  EXPECT_EQ(FileHash::CalcMD5("abc"), "900150983cd24fb0d6963f7d28e17f72");
  // Empty input gives 32 zeros here, not the MD5 of an empty text.
  EXPECT_EQ(FileHash::CalcMD5(""), std::string(32, '0'));
}

TEST(FileEncryptDecrypt, KeepsBytesUnderAPassword) {
  // openssl enc -aes-256-cbc gives the same bytes.
  Secrets::Use("Secret.FileEncryptDecrypt.rgbIV=0123456789abcdef");
  const FileEncryptDecrypt cipher;
  const std::string file = engine::Files::PersistentFolder() / "state1.dat";
  int length = 0;
  std::string md5;
  cipher.EncryptSave(file, "password", "hello", length, md5);
  const std::string data = engine::Files::Read(file).value();
  EXPECT_EQ(data, FromHex("9dc674ce043ac6ba6c0dfc86bda06b8c"));
  EXPECT_EQ(length, 16);
  // The digest is that of the enciphered bytes, not of "hello".
  EXPECT_EQ(md5, FileHash::CalcMD5(data));
  EXPECT_EQ(cipher.DecryptLoad(file, "password"), "hello");

  // Empty data passes as empty text, whereas FileCrypt::DecryptAES throws on it.
  EXPECT_EQ(cipher.Decrypt("", "password"), "");
  EXPECT_THROW(cipher.Decrypt(data, "Password"), CryptographicError);
  EXPECT_THROW(cipher.Decrypt(data.substr(1), "password"), CryptographicError);
  EXPECT_THROW(cipher.DecryptLoad(file + "x", "password"), engine::Error);
  Secrets::Use("");
  EXPECT_THROW(FileEncryptDecrypt(), engine::Error);
}

}  // namespace
