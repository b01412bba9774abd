#pragma once

#include <string>
#include <string_view>

namespace FileManager {

class FileHash {
 public:
  // 32 digits in lower case; all of them 0 for no data.
  static std::string CalcMD5(std::string_view data);
};

}  // namespace FileManager
