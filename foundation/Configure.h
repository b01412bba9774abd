#pragma once

// The settings of the whole program: texts under keys whose letter case does not matter, written as
// lines of key=value. They come from two texts of the program at first use and from the
// environment's TAVROLIN_SETTINGS, later from the chosen game server and the developer menus. A
// value for one platform, under the key, a full stop and the setting "platform", beats the plain
// one.
//
// Reading takes no memory and may happen on any thread, but not while another one calls Parse. A
// text that was read stays valid for ever, also when the setting changes.

#include <cstdint>
#include <functional>
#include <optional>
#include <string_view>

#include "engine/system/Error.h"

class Configure {
 public:
  // A number was asked for, and the setting is none.
  class FormatError : public engine::Error {
   public:
    using Error::Error;
  };

  static void init();  // every other operation does this by itself
  static void LoadFromResource(std::string_view resourceName);
  static void Parse(std::string_view text);

  static std::optional<std::string_view> GetRaw(std::string_view key);  // without the platform
  static std::string_view GetRaw(std::string_view key, std::string_view _default);
  static std::optional<std::string_view> Get(std::string_view key);
  static std::string_view Get(std::string_view key, std::string_view _default);
  // As the program was started, whatever servers and scripts have set since.
  static std::optional<std::string_view> GetOwn(std::string_view key);
  static bool GetBool(std::string_view key, bool _default = false);  // only "true" is true
  static int32_t GetInt(std::string_view key, int32_t _default = 0);
  static float GetFloat(std::string_view key, float _default = 0);
  // For those who cannot do without a number: a setting that is none counts as absent.
  static int32_t IntOr(std::string_view key, int32_t _default);
  static float FloatOr(std::string_view key, float _default);

  static void Condition(std::string_view key, const std::function<void()>& action);
  static void Log(std::string_view key, std::string_view message);
  static void LogWarning(std::string_view key, std::string_view message);
  static void LogError(std::string_view key, std::string_view message);

  static void Register();
};
