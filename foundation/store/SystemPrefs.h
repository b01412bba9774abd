#pragma once

// The device id, by which the server knows the player, in a file of its own beside the copy in the
// preferences.

#include <string>
#include <string_view>

namespace MarloxLib::Qs {

class SystemPrefs {
 public:
  static std::string DeviceId();  // empty when there is none
  static void SetDeviceId(std::string_view value);
  static bool IsUnreadable();  // its file is damaged, or written with other secrets

  static std::string Serialize() { return DeviceId(); }
  static void Deserialize(std::string_view text);
  static void WriteFile(const std::string& fileName, std::string_view bytes);

  static void Reset();  // tests: as at program start

  static void Register();
};

}  // namespace MarloxLib::Qs
