#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "contentstore/Codec.h"
#include "foundation/collections/OrderedMap.h"

namespace Cfs {

struct FileInfo {
  std::string Filename;  // a relative path with '/'; never used as a path on the disk
  int32_t Size = 0;      // as it is served
  std::string Hash;      // MD5 of the file as it is served: its name on the server and on the disk
  int32_t OrigSize = 0;  // decoded
  std::string OrigHash;
  ContentAttr Attr = ContentAttr::None;
};

// 32 hexadecimal digits: all that may become a file name.
bool IsHash(std::string_view text);

// The index of all content files, in the order in which their names first appear.
struct Bucket {
  OrderedMap<std::string, FileInfo> Files;

  // Reads the index, without the files whose names `filter` refuses. Throws when a line is wrong.
  static Bucket Parse(std::string_view text, const std::function<bool(std::string_view)>& filter);
  std::string ToText() const;

  static void Register();
};

}  // namespace Cfs
