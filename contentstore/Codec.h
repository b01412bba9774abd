#pragma once

// The two forms in which the store keeps files: deflated behind the two bytes of a zlib header, and
// enciphered with AES-256 in CFB mode over whole blocks of 16 bytes. A file may have both, the
// cipher outermost. The game decodes; the content packer encodes.

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "contentstore/InputStream.h"

namespace Cfs {

enum class ContentAttr : int32_t { None = 0, Compressed = 1, Crypted = 2, All = 3 };

inline bool Has(ContentAttr attributes, ContentAttr one) {
  return (static_cast<int32_t>(attributes) & static_cast<int32_t>(one)) != 0;
}

// 32 and 16 bytes, the same where content is packed and where it is read.
struct ContentKey {
  std::string key;
  std::string iv;

  // "Secret.marloxCfs.CryptoKey" and "Secret.marloxCfs.CryptoIv".
  static ContentKey OfSettings();
};

// Streams that decode what they read from another one. Damaged bytes throw while they are read.
std::unique_ptr<InputStream> Inflate(std::unique_ptr<InputStream> source);
std::unique_ptr<InputStream> Decode(std::unique_ptr<InputStream> source, ContentAttr attributes,
                                    const ContentKey& key);

std::string Deflate(std::string_view bytes);
std::string Encode(std::string_view bytes, ContentAttr attributes, const ContentKey& key);

}  // namespace Cfs
