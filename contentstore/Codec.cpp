/*
 * Encodes and decodes content files with zlib and OpenSSL. Decoding is a chain of streams, each
 * pulling bytes from the one it owns, so a file is never held whole. Encoding works on a whole
 * string at once. The order is fixed: deflate, then encipher; decipher, then inflate.
 */
#include "contentstore/Codec.h"

#include <array>

#include <openssl/evp.h>
#include <zlib.h>

#include "engine/system/Error.h"
#include "foundation/store/Secrets.h"

namespace Cfs {
namespace {

constexpr size_t kKeySize = 32;
constexpr size_t kIvSize = 16;
constexpr size_t kZlibHeaderSize = 2;

// The context carries the cipher's state from one Apply to the next, so the pieces of a file must
// come in order, though they may have any size.
class Cipher {
 public:
  Cipher(const ContentKey& key, bool isEncrypting) : context_(EVP_CIPHER_CTX_new()) {
    // OpenSSL gets bare pointers and reads 32 and 16 bytes from them whatever the strings hold, so
    // the sizes are checked first.
    if (key.key.size() != kKeySize || key.iv.size() != kIvSize) {
      throw engine::Error("The content key must have 32 bytes, its start value 16");
    }
    const auto bytes = [](const std::string& text) {
      return reinterpret_cast<const unsigned char*>(text.data());
    };
    if (!context_ || !EVP_CipherInit_ex(context_.get(), EVP_aes_256_cfb128(), nullptr,
                                        bytes(key.key), bytes(key.iv), isEncrypting)) {
      throw engine::Error("No cipher for content files");
    }
  }

  void Apply(char* bytes, size_t count) {
    int written = 0;
    auto* buffer = reinterpret_cast<unsigned char*>(bytes);
    // Works in place: CFB gives as many bytes as it takes, so there is no padding and no final
    // block to fetch.
    if (!EVP_CipherUpdate(context_.get(), buffer, &written, buffer, static_cast<int>(count))) {
      throw engine::Error("The cipher of a content file failed");
    }
  }

 private:
  struct Free {
    void operator()(EVP_CIPHER_CTX* context) const { EVP_CIPHER_CTX_free(context); }
  };
  std::unique_ptr<EVP_CIPHER_CTX, Free> context_;
};

class DecryptingStream : public InputStream {
 public:
  DecryptingStream(std::unique_ptr<InputStream> source, const ContentKey& key)
      : source_(std::move(source)), cipher_(key, false) {}

  size_t Read(char* buffer, size_t count) override {
    // OpenSSL counts in int, hence the cap. A caller who wants more reads again.
    const size_t read = source_->Read(buffer, std::min<size_t>(count, INT32_MAX));
    cipher_.Apply(buffer, read);
    return read;
  }

 private:
  std::unique_ptr<InputStream> source_;
  Cipher cipher_;
};

class InflatingStream : public InputStream {
 public:
  explicit InflatingStream(std::unique_ptr<InputStream> source) : source_(std::move(source)) {
    // Takes the header off through ReadAll, which copes with a source that delivers one byte at a
    // time.
    if (source_->ReadAll(kZlibHeaderSize).size() < kZlibHeaderSize) Fail();
    // Negative window bits tell zlib to expect bare deflate data, since the header is already
    // gone.
    if (inflateInit2(&zlib_, -MAX_WBITS) != Z_OK) throw engine::Error("No memory to inflate");
  }
  ~InflatingStream() override { inflateEnd(&zlib_); }

  size_t Read(char* buffer, size_t count) override {
    count = std::min<size_t>(count, INT32_MAX);
    zlib_.next_out = reinterpret_cast<Bytef*>(buffer);
    zlib_.avail_out = static_cast<uInt>(count);
    // Runs until the buffer is full or the data ends. If 100 bytes are wanted and 40 are left,
    // avail_out stays at 60 and 40 is returned; the next call skips the loop and returns 0.
    while (!isOver_ && zlib_.avail_out > 0) {
      if (zlib_.avail_in == 0) Fill();
      const int result = inflate(&zlib_, Z_NO_FLUSH);
      isOver_ = result == Z_STREAM_END;
      if (result != Z_OK && result != Z_STREAM_END) Fail();
    }
    return count - zlib_.avail_out;
  }

 private:
  [[noreturn]] static void Fail() { throw engine::Error("Damaged compressed data"); }

  void Fill() {
    zlib_.next_in = reinterpret_cast<Bytef*>(input_.data());
    zlib_.avail_in = static_cast<uInt>(source_->Read(input_.data(), input_.size()));
    // The source ended before the deflated data did, so the file is cut short.
    if (zlib_.avail_in == 0) Fail();
  }

  std::unique_ptr<InputStream> source_;
  // zlib_ points into this buffer between calls, so unread input stays here until the next Read.
  std::array<char, 8192> input_;
  z_stream zlib_{};
  bool isOver_ = false;
};

}  // namespace

ContentKey ContentKey::OfSettings() {
  return {Secrets::Get("marloxCfs.CryptoKey"), Secrets::Get("marloxCfs.CryptoIv")};
}

std::unique_ptr<InputStream> Inflate(std::unique_ptr<InputStream> source) {
  return std::make_unique<InflatingStream>(std::move(source));
}

std::unique_ptr<InputStream> Decode(std::unique_ptr<InputStream> source, ContentAttr attributes,
                                    const ContentKey& key) {
  // The cipher is the outer layer and has to come off first. With neither attribute the source is
  // returned as it came.
  if (Has(attributes, ContentAttr::Crypted)) {
    source = std::make_unique<DecryptingStream>(std::move(source), key);
  }
  return Has(attributes, ContentAttr::Compressed) ? Inflate(std::move(source)) : std::move(source);
}

std::string Deflate(std::string_view bytes) {
  // An upper bound for the deflated size. compress2 replaces it with the real one, to which the
  // string is then cut.
  uLongf size = compressBound(bytes.size());
  std::string deflated(size, '\0');
  const int result =
      compress2(reinterpret_cast<Bytef*>(deflated.data()), &size,
                reinterpret_cast<const Bytef*>(bytes.data()), bytes.size(), Z_BEST_COMPRESSION);
  if (result != Z_OK) throw engine::Error("No memory to deflate");
  deflated.resize(size);
  return deflated;
}

std::string Encode(std::string_view bytes, ContentAttr attributes, const ContentKey& key) {
  // Deflating has to come first, as enciphered bytes hardly shrink.
  std::string encoded =
      Has(attributes, ContentAttr::Compressed) ? Deflate(bytes) : std::string(bytes);
  if (Has(attributes, ContentAttr::Crypted))
    Cipher(key, true).Apply(encoded.data(), encoded.size());
  return encoded;
}

}  // namespace Cfs
