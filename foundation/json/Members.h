#pragma once

// The member list of a JSON record. It stands last in the record's class and names its fields in
// the order in which they are written, inherited ones included:
//
//   struct Card {
//     int32_t CardId = 0;
//     std::vector<Item> StackItems;
//     JSON_MEMBERS(Card, CardId, StackItems)
//   };
//
// The one list serves reading and writing JSON (JsonUtil), Lua, and access by name. A field is a
// truth value, a number, an enumeration, a text, a DateTime, a Json, another record, or a vector,
// an OrderedMap with text keys, an optional or a smart pointer of these.
//
// A record that must set something up after it was read has a function void OnDeserialized().

#include <bit>
#include <concepts>
#include <cstdint>
#include <limits>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "foundation/DateTime.h"
#include "foundation/json/JsonFwd.h"

namespace MarloxLib::Qs {

class RecordType;

enum class ValueKind {
  Truth,
  Integer,
  Float,
  Double,
  Text,
  Date,
  Token,
  List,
  Map,
  Pointer,
  Record
};

// What a field holds and how to reach into it, for code that knows no more than its address.
struct ValueType {
  ValueKind kind;

  // Integer, which enumerations are too.
  int64_t least = 0;
  int64_t most = 0;
  int64_t (*integer)(const void* value) = nullptr;
  void (*setInteger)(void* value, int64_t number) = nullptr;

  // List, Map and Pointer: what they hold. A pointer holds one value or none.
  const ValueType* inner = nullptr;
  size_t (*count)(const void* value) = nullptr;
  void* (*at)(void* value, size_t index) = nullptr;
  std::string_view (*key)(const void* map, size_t index) = nullptr;
  void* (*add)(void* value, std::string_view key) = nullptr;  // the key matters to maps only
  void (*clear)(void* value) = nullptr;

  const RecordType& (*record)() = nullptr;
};

struct Member {
  std::string_view name;
  const ValueType* type;
  ptrdiff_t offset;

  void* Of(void* record) const { return static_cast<char*>(record) + offset; }
};

class RecordType {
 public:
  RecordType(std::string_view name, std::vector<Member> members, void (*afterRead)(void*));

  std::string_view Name() const { return name_; }
  const std::vector<Member>& Members() const { return members_; }
  const Member* Find(std::string_view name) const;  // null when there is no such member

  const std::string& JsonName(size_t index) const { return jsonNames_[index]; }
  const Member* FindJson(std::string_view jsonName) const;  // exactly, else ignoring case
  void AfterRead(void* record) const {
    if (afterRead_) afterRead_(record);
  }

 private:
  std::string_view name_;
  std::vector<Member> members_;
  std::vector<std::string> jsonNames_;
  void (*afterRead_)(void*);
};

template <class T>
const RecordType& RecordTypeOf();

template <class T>
constexpr ValueType DescribeValue();

template <class T>
inline constexpr ValueType kTypeOf = DescribeValue<T>();

template <class T>
concept JsonRecord = std::same_as<typename T::JsonRecordClass, T>;  // not inherited

template <class T>
concept JsonMap = requires(T map) {
  typename T::mapped_type;
  map.nth(0);
};

template <class T>
concept JsonList = !std::same_as<T, std::string> && requires(T list) {
  list.emplace_back();
};

template <class T>
concept JsonPointer = requires(T pointer) {
  *pointer;
  pointer.reset();
};

template <class T>
constexpr ValueType DescribeInteger() {
  using Limits = std::numeric_limits<T>;
  return {.kind = ValueKind::Integer,
          .least = int64_t(Limits::min()),
          .most = std::same_as<T, uint64_t> ? std::numeric_limits<int64_t>::max()
                                            : int64_t(Limits::max()),
          .integer = [](const void* value) { return int64_t(*static_cast<const T*>(value)); },
          .setInteger = [](void* value, int64_t number) { *static_cast<T*>(value) = T(number); }};
}

template <class T>
constexpr ValueType DescribeEnumeration() {
  ValueType type = DescribeInteger<std::underlying_type_t<T>>();
  type.integer = [](const void* value) { return int64_t(*static_cast<const T*>(value)); };
  type.setInteger = [](void* value, int64_t number) { *static_cast<T*>(value) = T(number); };
  return type;
}

template <class T>
constexpr ValueType DescribeList() {
  static_assert(!std::same_as<T, std::vector<bool>>, "a vector<bool> has no elements to point at");
  return {.kind = ValueKind::List,
          .inner = &kTypeOf<typename T::value_type>,
          .count = [](const void* value) { return static_cast<const T*>(value)->size(); },
          .at = [](void* value, size_t i) -> void* { return &(*static_cast<T*>(value))[i]; },
          .add = [](void* value, std::string_view) -> void* {
            return &static_cast<T*>(value)->emplace_back();
          },
          .clear = [](void* value) { static_cast<T*>(value)->clear(); }};
}

template <class T>
constexpr ValueType DescribeMap() {
  return {
      .kind = ValueKind::Map,
      .inner = &kTypeOf<typename T::mapped_type>,
      .count = [](const void* value) { return static_cast<const T*>(value)->size(); },
      .at = [](void* value, size_t i) -> void* { return &static_cast<T*>(value)->nth(i).value(); },
      .key = [](const void* value, size_t i) -> std::string_view {
        return static_cast<const T*>(value)->nth(i).key();
      },
      .add = [](void* value, std::string_view key) -> void* {
        return &(*static_cast<T*>(value))[std::string(key)];
      },
      .clear = [](void* value) { static_cast<T*>(value)->clear(); }};
}

template <class T>
constexpr ValueType DescribePointer() {
  using Target = std::remove_reference_t<decltype(*std::declval<T&>())>;
  return {.kind = ValueKind::Pointer,
          .inner = &kTypeOf<Target>,
          .count = [](const void* value) { return size_t(bool(*static_cast<const T*>(value))); },
          .at = [](void* value, size_t) -> void* { return &**static_cast<T*>(value); },
          .add = [](void* value, std::string_view) -> void* {
            T& pointer = *static_cast<T*>(value);
            if constexpr (requires { pointer.emplace(); }) {
              pointer.emplace();
            } else {
              pointer = T(new Target());
            }
            return &*pointer;
          },
          .clear = [](void* value) { static_cast<T*>(value)->reset(); }};
}

template <class T>
constexpr ValueType DescribeValue() {
  if constexpr (std::same_as<T, bool>) {
    return {.kind = ValueKind::Truth};
  } else if constexpr (std::integral<T>) {
    return DescribeInteger<T>();
  } else if constexpr (std::is_enum_v<T>) {
    return DescribeEnumeration<T>();
  } else if constexpr (std::same_as<T, float>) {
    return {.kind = ValueKind::Float};
  } else if constexpr (std::same_as<T, double>) {
    return {.kind = ValueKind::Double};
  } else if constexpr (std::same_as<T, std::string>) {
    return {.kind = ValueKind::Text};
  } else if constexpr (std::same_as<T, DateTime>) {
    return {.kind = ValueKind::Date};
  } else if constexpr (std::same_as<T, Json>) {
    return {.kind = ValueKind::Token};
  } else if constexpr (JsonRecord<T>) {
    return {.kind = ValueKind::Record, .record = &RecordTypeOf<T>};
  } else if constexpr (JsonMap<T>) {
    return DescribeMap<T>();
  } else if constexpr (JsonList<T>) {
    return DescribeList<T>();
  } else {
    static_assert(JsonPointer<T>, "JSON has no form for a field of this type");
    return DescribePointer<T>();
  }
}

template <class T>
RecordType DescribeRecord() {
  std::vector<Member> members;
  T::VisitMembers([&]<class Field, class Class>(std::string_view name, Field Class::*field) {
    // A pointer to a data member is its distance from the start of the object.
    Field T::*own = field;
    members.push_back({name, &kTypeOf<Field>, std::bit_cast<ptrdiff_t>(own)});
  });
  void (*afterRead)(void*) = nullptr;
  if constexpr (requires(T & record) { record.OnDeserialized(); }) {
    afterRead = [](void* record) { static_cast<T*>(record)->OnDeserialized(); };
  }
  return RecordType(T::kJsonRecordName, std::move(members), afterRead);
}

template <class T>
const RecordType& RecordTypeOf() {
  static const RecordType type = DescribeRecord<T>();
  return type;
}

}  // namespace MarloxLib::Qs

// Repeats a macro for each of up to 256 arguments.
#define JSON_EACH_AGAIN() JSON_EACH_STEP
#define JSON_EACH_STEP(macro, first, ...) \
  macro(first) __VA_OPT__(JSON_EACH_AGAIN JSON_PARENTHESES(macro, __VA_ARGS__))
#define JSON_PARENTHESES ()
#define JSON_SCAN4(...) JSON_SCAN3(JSON_SCAN3(JSON_SCAN3(JSON_SCAN3(__VA_ARGS__))))
#define JSON_SCAN3(...) JSON_SCAN2(JSON_SCAN2(JSON_SCAN2(JSON_SCAN2(__VA_ARGS__))))
#define JSON_SCAN2(...) JSON_SCAN1(JSON_SCAN1(JSON_SCAN1(JSON_SCAN1(__VA_ARGS__))))
#define JSON_SCAN1(...) JSON_SCAN0(JSON_SCAN0(JSON_SCAN0(JSON_SCAN0(__VA_ARGS__))))
#define JSON_SCAN0(...) __VA_ARGS__

#define JSON_MEMBER(field) visit(#field, &JsonRecordClass::field);

#define JSON_MEMBERS(Type, ...)                          \
  using JsonRecordClass = Type;                          \
  static constexpr const char* kJsonRecordName = #Type;  \
  template <class Visitor>                               \
  static void VisitMembers(Visitor&& visit) {            \
    JSON_SCAN4(JSON_EACH_STEP(JSON_MEMBER, __VA_ARGS__)) \
  }
