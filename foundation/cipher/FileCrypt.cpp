/*
 * Enciphers and deciphers file contents in two ways: a reversible XOR on a buffer, and Rijndael256
 * chained over blocks of 32 bytes. Whole texts and streams share ChainDecryptor for the chaining
 * and WithoutFill for the end of the data. DecryptStream owns a DecryptBuffer, which owns the
 * enciphered input and deciphers a block when the reader has used up the one before. Text keys
 * pass through KeyOfText first.
 */
#include "foundation/cipher/FileCrypt.h"

#include <algorithm>
#include <streambuf>

#include "foundation/cipher/Rijndael256.h"
#include "foundation/text/Text.h"

namespace FileManager {

namespace {

constexpr size_t kBlockSize = Rijndael256::kBlockSize;

// A view, not a copy: the cipher writes through it, and 32 bytes must follow the pointer.
Rijndael256::Block BlockAt(char* bytes) {
  return Rijndael256::Block(reinterpret_cast<uint8_t*>(bytes), kBlockSize);
}

// Deciphers blocks in the order in which they come.
class ChainDecryptor {
 public:
  ChainDecryptor(const FileCrypt::Key& key, const FileCrypt::Key& iv) : cipher_(key), last_(iv) {}

  void Next(Rijndael256::Block block) {
    // Decrypt works in place, but the next block needs this one in its enciphered form, so it is
    // saved first.
    FileCrypt::Key enciphered;
    std::ranges::copy(block, enciphered.begin());
    cipher_.Decrypt(block);
    for (size_t i = 0; i < kBlockSize; ++i) block[i] ^= last_[i];
    last_ = enciphered;
  }

 private:
  Rijndael256 cipher_;
  FileCrypt::Key last_;
};

// How many bytes of the last block are data.
size_t WithoutFill(std::string_view block) {
  const size_t fill = uint8_t(block.back());
  // The range is tested first: with a fill of 40 the start would wrap around and substr would
  // throw out_of_range.
  const bool valid = fill >= 1 && fill <= kBlockSize &&
                     std::ranges::all_of(block.substr(kBlockSize - fill),
                                         [&](char c) { return uint8_t(c) == fill; });
  if (!valid) throw CryptographicError("The last block is filled up wrongly");
  return kBlockSize - fill;
}

// Holds one deciphered block and, to know the last one, the enciphered block after it.
class DecryptBuffer : public std::streambuf {
 public:
  DecryptBuffer(std::unique_ptr<std::istream> input, const FileCrypt::Key& key,
                const FileCrypt::Key& iv)
      : input_(std::move(input)), chain_(key, iv) {
    ReadNext();
    if (nextSize_ == 0) throw CryptographicError("There is nothing to decipher");
  }

 protected:
  int_type underflow() override {
    // A last block of nothing but fill leaves no bytes to hand out, so the loop goes round again
    // and ends at nextSize_ 0.
    while (gptr() == egptr()) {
      if (nextSize_ == 0) return traits_type::eof();
      if (nextSize_ != kBlockSize) throw CryptographicError("The last block is cut short");
      std::ranges::copy(next_, plain_);
      chain_.Next(BlockAt(plain_));
      // Must come before the size is set: only an empty read after this block shows that it was
      // the last and carries fill.
      ReadNext();
      const size_t size = nextSize_ ? kBlockSize : WithoutFill({plain_, kBlockSize});
      setg(plain_, plain_, plain_ + size);
    }
    return traits_type::to_int_type(*gptr());
  }

 private:
  void ReadNext() {
    input_->read(next_, kBlockSize);
    nextSize_ = size_t(input_->gcount());
  }

  std::unique_ptr<std::istream> input_;
  ChainDecryptor chain_;
  char plain_[kBlockSize];
  char next_[kBlockSize];
  size_t nextSize_ = 0;
};

class DecryptStream : public std::istream {
 public:
  DecryptStream(std::unique_ptr<std::istream> input, const FileCrypt::Key& key,
                const FileCrypt::Key& iv)
      : std::istream(nullptr), buffer_(std::move(input), key, iv) {
    // The base class is built before buffer_, hence the null buffer at first. Setting the real one
    // clears the badbit that null caused, for which exceptions() would otherwise throw at once.
    rdbuf(&buffer_);
    exceptions(std::ios::badbit);  // lets the buffer's errors through
  }

 private:
  DecryptBuffer buffer_;
};

}  // namespace

void FileCrypt::EncryptXOR(std::span<char> buffer, std::string_view key) {
  if (key.empty()) throw engine::Error("A cipher needs a key");
  for (size_t i = 0; i < buffer.size(); ++i) {
    const char k = key[i % key.size()];
    // A byte equal to its key byte would become 0, so it stays, as 0 does. With key byte 0x41,
    // 0x43 becomes 0x02, and a second pass brings 0x43 back.
    if (buffer[i] != 0 && buffer[i] != k) buffer[i] ^= k;
  }
}

void FileCrypt::DecryptXOR(std::span<char> buffer, std::string_view key) {
  EncryptXOR(buffer, key);
}

std::string FileCrypt::EncryptAES(std::string_view data, const Key& key, const Key& iv) {
  // From 1 to 32: 30 bytes get 2 bytes of value 2, while 32 bytes get a whole further block, so
  // there is always fill to remove.
  const size_t fill = kBlockSize - data.size() % kBlockSize;
  std::string result(data);
  result.append(fill, char(fill));
  const Rijndael256 cipher(key);
  // Points at the iv, then at the enciphered block just before; result is not resized in the loop,
  // so the pointer holds.
  const uint8_t* last = iv.data();
  for (size_t at = 0; at < result.size(); at += kBlockSize) {
    const auto block = BlockAt(&result[at]);
    for (size_t i = 0; i < kBlockSize; ++i) block[i] ^= last[i];
    cipher.Encrypt(block);
    last = block.data();
  }
  return result;
}

std::string FileCrypt::DecryptAES(std::string_view data, const Key& key, const Key& iv) {
  if (data.empty() || data.size() % kBlockSize != 0) {
    throw CryptographicError("Enciphered data is made of whole blocks");
  }
  std::string result(data);
  ChainDecryptor chain(key, iv);
  for (size_t at = 0; at < result.size(); at += kBlockSize) chain.Next(BlockAt(&result[at]));
  const size_t last = result.size() - kBlockSize;
  result.resize(last + WithoutFill(std::string_view(result).substr(last)));
  return result;
}

std::string FileCrypt::EncryptAES(std::string_view data, std::string_view key,
                                  std::string_view iv) {
  return EncryptAES(data, KeyOfText(key), KeyOfText(iv));
}

std::string FileCrypt::DecryptAES(std::string_view data, std::string_view key,
                                  std::string_view iv) {
  return DecryptAES(data, KeyOfText(key), KeyOfText(iv));
}

std::unique_ptr<std::istream> FileCrypt::DecryptAESStream(std::unique_ptr<std::istream> input,
                                                          std::string_view key,
                                                          std::string_view iv) {
  return std::make_unique<DecryptStream>(std::move(input), KeyOfText(key), KeyOfText(iv));
}

FileCrypt::Key FileCrypt::KeyOfText(std::string_view text) {
  Key key{};
  size_t length = 0;
  while (!text.empty()) {
    const char32_t character = TakeCodePoint(text);
    if (character > 0xFF) throw engine::Error("A key text has a character that is no byte");
    if (length == key.size()) throw engine::Error("A key text is longer than a key");
    key[length++] = uint8_t(character);
  }
  return key;
}

}  // namespace FileManager
