#pragma once

#include <string>

namespace FileManager {

class FileIOManager {
 public:
  // The folder of the files that the game keeps. Ends with '/': append a file's name.
  static std::string PersistentDataPath();
};

}  // namespace FileManager
