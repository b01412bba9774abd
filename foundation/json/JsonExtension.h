#pragma once

// Reads members of a JSON object that has no record of its own. The value converts to the asked
// type as a record's member would: numbers and texts into each other, a null into the empty text.

#include <string>
#include <string_view>

#include "foundation/json/JsonUtil.h"

namespace MarloxLib::Qs {

class JsonExtension {
 public:
  // The member must exist.
  template <class T>
  static T Get(const Json& json, std::string_view key) {
    return JsonUtil::Deserialize<T>(Need(json, key));
  }

  // The default stands for a missing member only, not for a null.
  template <class T>
  static T GetOrDefault(const Json& json, std::string_view key, T defaultValue) {
    const Json* member = Find(json, key);
    return member ? JsonUtil::Deserialize<T>(*member) : defaultValue;
  }
  static std::string GetOrDefault(const Json& json, std::string_view key,
                                  const char* defaultValue) {
    return GetOrDefault<std::string>(json, key, defaultValue);
  }

  // An array as it is, none for null, else an array of this one value.
  static Json ToJArray(const Json& json);
  static bool Contains(const Json& json, std::string_view key) { return Find(json, key); }

  // The member itself, not a copy; none when the object lacks it.
  static const Json* Find(const Json& json, std::string_view key);

 private:
  static const Json& Need(const Json& json, std::string_view key);
};

}  // namespace MarloxLib::Qs
