/*
 * Gives the engine's persistent folder as text, ready for a file name.
 */
#include "foundation/store/FileIOManager.h"

#include "engine/system/Files.h"

namespace FileManager {

std::string FileIOManager::PersistentDataPath() {
  return engine::Files::PersistentFolder().string() + '/';
}

}  // namespace FileManager
