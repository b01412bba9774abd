/*
 * Wraps texts as AES messages behind a five-byte header and opens them again. Encrypt and
 * OpenRequest are the two ends of a request, whose enciphered part starts with the sequence
 * number; SealAnswer and Decrypt are the two ends of an answer, which carries none. Both openers
 * let BodyOf check the lengths before they decipher.
 */
#include "webapi/WebAPIEncDec.h"

#include <algorithm>

#include "engine/system/Error.h"
#include "foundation/cipher/Aes.h"
#include "foundation/store/Secrets.h"

// Both ways begin with a byte that says nothing and a length: of the enciphered bytes on the way to
// the server, of the plain text on the way back.

namespace {

constexpr size_t kHeaderSize = 5;
constexpr size_t kBlockSize = 16;

struct Cipher {
  Aes::Key key = Secret<Aes::Key>("WebAPIEncDec.WEBAPI_AES_KEY");
  Aes::Iv iv = Secret<Aes::Iv>("WebAPIEncDec.WEBAPI_AES_IV");

 private:
  template <class Bytes>
  static Bytes Secret(const char* name) {
    const std::string& text = Secrets::Get(name);
    Bytes bytes{};
    // The text is used byte for byte, so it needs exactly as many characters as the key or iv has
    // bytes.
    if (text.size() != bytes.size()) {
      throw engine::Error("The setting 'Secret." + std::string(name) + "' has the wrong length");
    }
    std::ranges::copy(text, bytes.begin());
    return bytes;
  }
};

void AppendNumber(std::string& bytes, uint32_t number) {
  // Lowest byte first: 300 becomes 2C 01 00 00.
  for (int shift = 0; shift < 32; shift += 8) bytes += char(number >> shift);
}

uint32_t NumberAt(std::string_view bytes, size_t place) {
  uint32_t number = 0;
  // Through uint8_t, as a signed char of 0xFF would widen to 0xFFFFFFFF and overwrite the higher
  // bytes.
  for (size_t i = 0; i < 4; ++i) number |= uint32_t(uint8_t(bytes[place + i])) << 8 * i;
  return number;
}

std::string WithHeader(size_t length, std::string_view body) {
  std::string bytes(1, '\1');
  AppendNumber(bytes, uint32_t(length));
  return bytes.append(body);
}

// The enciphered part, of which `size` gives the length that the header stands for.
template <class Size>
std::string_view BodyOf(std::string_view bytes, Size size) {
  if (bytes.size() < kHeaderSize) throw engine::Error("A server message is cut off");
  const size_t length = size(size_t(NumberAt(bytes, 1)));
  // Subtracted, not added, so that a huge length cannot overflow a sum; bytes after the body are
  // ignored.
  if (bytes.size() - kHeaderSize < length) throw engine::Error("A server message is cut off");
  return bytes.substr(kHeaderSize, length);
}

}  // namespace

namespace WebApiManagerLib {

std::string WebAPIEncDec::Encrypt(std::string_view text, int32_t sequence) {
  std::string plain;
  AppendNumber(plain, uint32_t(sequence));
  plain += text;
  const Cipher cipher;
  const std::string body = Aes::Encrypt(plain, cipher.key, cipher.iv);
  return WithHeader(body.size(), body);
}

std::string WebAPIEncDec::Decrypt(std::string_view bytes) {
  // The header counts plain bytes, so it is rounded up to whole blocks: 20 gives 35 / 16 * 16 =
  // 32, and the substr below keeps 20 of the deciphered bytes.
  const std::string_view body = BodyOf(
      bytes, [](size_t length) { return (length + kBlockSize - 1) / kBlockSize * kBlockSize; });
  const Cipher cipher;
  return Aes::DecryptWithFill(body, cipher.key, cipher.iv).substr(0, NumberAt(bytes, 1));
}

WebAPIEncDec::Message WebAPIEncDec::OpenRequest(std::string_view bytes) {
  const Cipher cipher;
  const std::string_view body = BodyOf(bytes, [](size_t length) { return length; });
  const std::string plain = Aes::Decrypt(body, cipher.key, cipher.iv);
  // Exactly four bytes are a sequence number with an empty text; fewer would make NumberAt read
  // past the end.
  if (plain.size() < 4) throw engine::Error("A server message is cut off");
  return {int32_t(NumberAt(plain, 0)), plain.substr(4)};
}

std::string WebAPIEncDec::SealAnswer(std::string_view text) {
  const Cipher cipher;
  return WithHeader(text.size(), Aes::Encrypt(text, cipher.key, cipher.iv));
}

}  // namespace WebApiManagerLib
