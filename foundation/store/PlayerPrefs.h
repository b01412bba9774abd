#pragma once

// The game's own small values that last: settings, volumes, flags, sort orders, the state of
// screens. They are in memory, loaded at first use; Flush writes them, enciphered, into the older
// of two slot files. A getter with a default stores the default when the key is absent. Main thread
// only.
//
// A key holds one kind of value at a time; asking for another kind throws, except that any value
// can be read as a text.

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <variant>

#include "engine/system/Error.h"
#include "foundation/collections/OrderedMap.h"

namespace MarloxLib::Qs {

class PlayerPrefs {
 public:
  using Value = std::variant<std::string, int32_t, float, bool>;
  using Table = OrderedMap<std::string, Value>;

  class InvalidCast : public engine::Error {
   public:
    using Error::Error;
  };

  static bool HasKey(std::string_view key);
  static void DeleteKey(std::string_view key);
  static void DeleteAll();

  static std::optional<std::string> GetString(std::string_view key);
  static std::string GetString(std::string_view key, std::string_view defaultValue);
  static void SetString(std::string_view key, std::string_view value);  // equal texts: no change

  static int32_t GetInt(std::string_view key);
  static int32_t GetInt(std::string_view key, int32_t defaultValue);
  static void SetInt(std::string_view key, int32_t value);

  static float GetFloat(std::string_view key);
  static float GetFloat(std::string_view key, float defaultValue);
  static void SetFloat(std::string_view key, float value);

  static bool GetBool(std::string_view key);
  static bool GetBool(std::string_view key, bool defaultValue);
  static void SetBool(std::string_view key, bool value);

  static Table& GetHashtable();  // changes made through it alone are not written
  static bool IsChanged();

  // Writes when anything has changed since the program started. A failure throws and leaves the
  // last version in force.
  static void Flush();
  // For whoever goes on all the same, as scripts do: a failure is logged, and the next call tries
  // again.
  static void TryFlush();

  static std::string Serialize();
  static void Deserialize(std::string_view text);  // adds to the table; skips what is damaged
  static std::string EscapeNonSeperators(std::string_view text);
  static std::string DeEscapeNonSeperators(std::string_view text);
  static std::optional<Value> GetTypeValue(std::string_view typeName, std::string_view value);
  static bool WriteFile(const std::string& fileName, std::string_view bytes);

  static void Reset();  // tests: as at program start

  static void Register();
};

}  // namespace MarloxLib::Qs
