#pragma once

// The bytes of a bundle, integers with their lowest byte first:
//
//   8   "BUNDLE 1"
//   8   checksum of all that follows
//   4   number of files, then for each:
//       2 + n   its name with the ending, such as "Enemy.layout"
//       4 + n   its bytes

#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct BundleFile {
  std::string name;
  std::string bytes;
};

std::string PackBundle(const std::vector<BundleFile>& files);

// Throws Error for anything that PackBundle has not made.
std::vector<BundleFile> UnpackBundle(std::string_view bytes);

}  // namespace engine
