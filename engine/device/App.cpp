/*
 * Answers questions about the machine from system calls, environment variables and files, with a
 * fixed or empty value where the system gives none. Two things outlast the run: the device id, in
 * a file of its own, and a link from the arguments, in the preferences.
 */
#include "engine/device/App.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <thread>

#include <sys/utsname.h>
#include <unistd.h>

#include "engine/system/Files.h"
#include "engine/system/GeneralRandom.h"
#include "engine/system/Preferences.h"

namespace engine {
namespace {

constexpr std::string_view kScheme = "tavrolin://";

std::string NewDeviceId() {
  std::string id;
  while (id.size() < 32) {
    char digits[9];
    // Leading zeros keep each piece at eight digits, so four of them make the 32 that DeviceId()
    // checks for.
    std::snprintf(digits, sizeof digits, "%08x", GeneralRandom::Secret());
    id += digits;
  }
  return id;
}

}  // namespace

std::string App::DeviceId() {
  const Path file = Files::PersistentFolder() / "device-id";
  // A file of any other length counts as damaged and is replaced by a new id.
  if (auto id = Files::Read(file); id && id->size() == 32) return *id;
  const std::string id = NewDeviceId();
  Files::Replace(file, id);
  return id;
}

std::string App::DeviceName() {
  char name[256] = {};
  // The last byte stays zero, since a name that was cut short may come without its end.
  return ::gethostname(name, sizeof name - 1) == 0 ? name : "";
}

std::string App::DeviceModel() {
  const std::string model =
      Files::Read("/sys/devices/virtual/dmi/id/product_name").value_or("unknown");
  return model.substr(0, model.find('\n'));
}

std::string App::SystemText() {
  utsname system{};
  return ::uname(&system) == 0 ? std::string(system.sysname) + " " + system.release : "";
}

std::string App::Language() {
  for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
    const char* locale = std::getenv(name);
    // A variable that is set but empty is passed over. "ja_JP.UTF-8" gives "ja".
    if (locale && *locale) return std::string(locale).substr(0, 2);
  }
  return "en";
}

int App::ProcessorCount() {
  // The library may answer 0 when it cannot tell.
  return std::max(1, static_cast<int>(std::thread::hardware_concurrency()));
}

bool App::IsDebugBuild() {
#ifdef NDEBUG
  return false;
#else
  return true;
#endif
}

void StoreAppLink(int argumentCount, const char* const* arguments) {
  for (int i = 1; i < argumentCount; ++i) {
    const std::string_view argument = arguments[i];
    // Of several links the last one stays.
    if (argument.starts_with(kScheme)) Preferences::SetString("tavrolin", argument);
  }
}

}  // namespace engine
