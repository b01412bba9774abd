#pragma once

// How JSON values travel to scripts and back. Objects and arrays go by reference, as a map or a
// list that the script may change; everything else becomes a plain value. Include it wherever a
// class with a Json in its fields, arguments or results is registered.

#include "engine/object/Registry.h"
#include "foundation/json/Json.h"

namespace engine {

template <>
struct Convert<Json> {
  static Value From(Json value);
  static Json To(const Value& value);  // a copy
};

template <>
Value ReadInPlace<Json>(void* place, const Reference& holder);

template <>
struct Describe<Json> {
  static void In(ClassInfo& info);
};

}  // namespace engine
