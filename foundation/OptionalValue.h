#pragma once

// An optional is its value or none for scripts. Include it where a class with one in its fields,
// arguments or results is registered.

#include <optional>

#include "engine/object/Convert.h"

template <class T>
struct engine::Convert<std::optional<T>> {
  static Value From(const std::optional<T>& optional) {
    return optional ? Value(*optional) : Value();
  }
  static std::optional<T> To(const Value& value) {
    return value.IsNone() ? std::nullopt : std::optional<T>(value.To<T>());
  }
};
