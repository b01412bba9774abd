#pragma once

#include <memory>

#include "engine/object/Convert.h"

namespace engine {

// The record that a value holds when it is a T, and none for any other value. For what may come
// from a link or a script, where Value::To would throw.
template <class T>
std::shared_ptr<T> IfItIs(const Value& value) {
  const Reference* reference = value.AsReference();
  return reference && reference->As(ClassOf<T>()) ? value.To<std::shared_ptr<T>>() : nullptr;
}

}  // namespace engine
