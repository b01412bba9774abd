#pragma once

// The platform's plain store of small values: a few switches that are read before anything else is
// up. The game's own preferences are encrypted and live elsewhere. Values are in memory; Save()
// writes them, and the frame loop calls it on pause and quit.

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

namespace engine {

class Preferences {
 public:
  // A missing key, or one that holds the other kind, gives `missing`.
  static int32_t GetInt(std::string_view key, int32_t missing = 0);
  static std::string GetString(std::string_view key, std::string_view missing = {});
  static void SetInt(std::string_view key, int32_t value);
  static void SetString(std::string_view key, std::string_view value);

  static bool HasKey(std::string_view key);
  static void DeleteKey(std::string_view key);
  static void DeleteAll();
  static void DeleteAllBut(const std::function<bool(std::string_view key)>& isKept);

  static void Save();     // does nothing when nothing changed
  static void TrySave();  // for whoever goes on all the same: a failure is logged
  static void Load();     // what was last saved; the first use does this by itself
};

}  // namespace engine
