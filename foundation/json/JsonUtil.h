#pragma once

// Converts between JSON and records, through the records' member lists (Members.h). Members of the
// JSON that a record lacks are skipped; members of the record that the JSON lacks keep their
// defaults. What does not convert throws a JsonError.

#include <concepts>
#include <optional>
#include <string>
#include <string_view>

#include "engine/system/Error.h"
#include "foundation/json/Members.h"

class JsonError : public engine::Error {
 public:
  using Error::Error;
};

namespace MarloxLib::Qs {

class JsonUtil {
 public:
  // A new value of type T: a record, or a list, map, number or text.
  template <class T, std::same_as<Json> Token>
  static T Deserialize(const Token& json) {
    T value{};
    Read(json, kTypeOf<T>, &value);
    return value;
  }

  // None for an empty text.
  template <class T>
  static std::optional<T> Deserialize(std::string_view json) {
    std::optional<T> value;
    if (!json.empty()) ReadText(json, kTypeOf<T>, &value.emplace());
    return value;
  }

  // The value tree of a text; null for an empty text.
  static Json Deserialize(std::string_view json);

  // Compact: no line breaks, no blanks.
  template <class T>
  static std::string Serialize(const T& value) {
    return WriteText(kTypeOf<T>, &value);
  }

  template <class T, class Token = Json>  // so that this header need not know what a Json holds
  static Token ToJToken(const T& value) {
    return Write(kTypeOf<T>, &value);
  }

  // Whether the first character that is not white space is '{'.
  static bool StartWithJsonObjectChar(std::string_view str);

  // For code that knows values by their description only.
  static void Read(const Json& json, const ValueType& type, void* value);
  static Json Write(const ValueType& type, const void* value);

 private:
  static void ReadText(std::string_view json, const ValueType& type, void* value);
  static std::string WriteText(const ValueType& type, const void* value);
};

}  // namespace MarloxLib::Qs
