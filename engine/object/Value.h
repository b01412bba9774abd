#pragma once

// A value on its way between C++, layout files and scripts: nothing, a truth value, a number, a
// text, a function, or a reference to something of the game, which is handed on without being
// copied.

#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>

#include "engine/object/Ref.h"
#include "engine/system/Error.h"

namespace engine {

class ClassInfo;
class Value;

// A value that does not fit the type that is asked for.
class ConversionError : public Error {
 public:
  using Error::Error;
};

struct Reference {
  const ClassInfo* type = nullptr;
  void* pointer = nullptr;
  std::shared_ptr<void> owner;  // keeps a record alive; empty for what lives elsewhere
  Ref<Object> guard;            // the engine's object that this is or belongs to
  bool guarded = false;

  // False once the engine's object is destroyed.
  bool IsAlive() const { return pointer && (!guarded || guard); }
  // The same thing seen as `target`, or null when it is no such thing.
  void* As(const ClassInfo& target) const;

  friend bool operator==(const Reference& a, const Reference& b) {
    return a.pointer == b.pointer && a.type == b.type;
  }
};

using Function = std::function<Value(std::span<const Value>)>;

// How a C++ type becomes a value and back. Specialise it for a type that needs another way.
template <class T, class = void>
struct Convert;

class Value {
 public:
  using Content = std::variant<std::monostate, bool, int64_t, double, std::string, Reference,
                               std::shared_ptr<const Function>>;

  Value() = default;
  Value(std::nullptr_t) {}
  template <class T>
  requires(!std::is_same_v<std::remove_cvref_t<T>, Value>) Value(T&& value)
      : Value(Convert<std::remove_cvref_t<T>>::From(std::forward<T>(value))) {}

  // Throws ConversionError when the value is no T.
  template <class T>
  T To() const {
    return Convert<std::remove_cvref_t<T>>::To(*this);
  }

  bool IsNone() const { return content.index() == 0; }
  const Reference* AsReference() const { return std::get_if<Reference>(&content); }
  std::string KindName() const;  // for messages: "text", "RogueLib.POINT", ...

  friend bool operator==(const Value& a, const Value& b) { return a.content == b.content; }

  Content content;

  // The conversions that need no template.
  static Value Of(Content content) {
    Value value;
    value.content = std::move(content);
    return value;
  }
  int64_t ToInteger() const;  // reals with a whole value and numeric enumerations included
  int64_t ToInteger(size_t bytes) const;  // one that fits so many, with or without a sign
  double ToReal() const;
  double ToBoundedReal() const;  // a number, and within the range of a float
  bool ToTruth() const;
  const std::string& ToText() const;
  const Function* ToFunction() const;            // null for none
  void* ToPointer(const ClassInfo& type) const;  // null for none and destroyed objects
  std::shared_ptr<void> ToShared(const ClassInfo& type) const;
};

}  // namespace engine
