#include "foundation/store/SystemPrefs.h"

#include <optional>

#include "engine/object/Registry.h"
#include "engine/system/Error.h"
#include "engine/system/Files.h"
#include "engine/system/Log.h"
#include "foundation/store/FileIOManager.h"
#include "foundation/store/PlainCopy.h"
#include "foundation/store/StoreCipher.h"

namespace MarloxLib::Qs {

namespace {

using FileManager::FileIOManager;

std::string SystemPath() { return FileIOManager::PersistentDataPath() + "system.dat"; }

const StoreCipher& IdCipher() {
  static const StoreCipher cipher("SystemPrefs");
  return cipher;
}

std::string LoadId() {
  const StoreCipher& cipher = IdCipher();
  try {
    const auto bytes = engine::Files::Read(SystemPath());
    return bytes ? cipher.Decrypt(*bytes) : "";
  } catch (const engine::Error& error) {
    engine::Log::Warning("The device id is unreadable: " + std::string(error.what()));
    return "";
  }
}

std::optional<std::string> loadedId;

std::string& Id() {
  if (!loadedId) loadedId = LoadId();
  return *loadedId;
}

}  // namespace

std::string SystemPrefs::DeviceId() { return Id(); }

bool SystemPrefs::IsUnreadable() {
  return Id().empty() && engine::Files::Size(SystemPath()).value_or(0) > 0;
}

void SystemPrefs::SetDeviceId(std::string_view value) {
  if (Id() == value) return;
  Id() = value;
  WritePlainCopy("system.txt", Serialize());
  WriteFile(SystemPath(), IdCipher().Encrypt(Serialize()));
}

void SystemPrefs::Deserialize(std::string_view text) {
  if (!text.empty()) Id() = text;
}

void SystemPrefs::WriteFile(const std::string& fileName, std::string_view bytes) {
  engine::Files::Replace(fileName, bytes);
}

void SystemPrefs::Reset() { loadedId.reset(); }

// Without its one member: the device id is the login.
void SystemPrefs::Register() {
  engine::Registry::Class<SystemPrefs>("MarloxLib.Qs.SystemPrefs").ForScripts();
}

}  // namespace MarloxLib::Qs
